import type { ClubRecord } from '../client/records/club'
import { merchantsService } from '../models/merchants-service'
import { AsyncContent } from '../pieces/async-content'
import { Skeleton } from '../pieces/skeleton'
import { ScrollKeepingList } from '../store-front/scroll-keeping-list'
import { ElementHost } from '../view/element-host'
import { wineClubService } from './wine-club-service'

interface WineClubListProps {
  merchantId: string
  /** Gets the store's own word for its wine clubs, like "Bottle Club". */
  onClubsNameLoaded?(name: string): void
  onGoToClub(club: ClubRecord): void
  onGoToCheckout(club: ClubRecord): void
}

/** The list of a store's wine clubs. For another store, the parent has to set another `key`. */
export function WineClubList({
  merchantId,
  onClubsNameLoaded,
  onGoToClub,
  onGoToCheckout,
}: WineClubListProps) {
  const load = async () => {
    const merchant = await merchantsService().getMerchant(merchantId)
    const name = wineClubService().getSubscriptionName(merchant)
    if (name) onClubsNameLoaded?.(name)
    return merchant
  }
  return (
    <AsyncContent
      load={load}
      failureTitle="The clubs didn’t load"
      placeholder={
        <div class="pm-page wine-clubs">
          <Skeleton picture="wide" lines={['60%', '40%', '85%']} />
        </div>
      }
    >
      {merchant => (
        <ScrollKeepingList class="pm-page wine-clubs">
          <ElementHost
            name="pm-elements.wine-clubs"
            inputs={{
              merchant,
              clubSelectedCallback: onGoToClub,
              subscribeToClubCallback: onGoToCheckout,
            }}
          />
        </ScrollKeepingList>
      )}
    </AsyncContent>
  )
}

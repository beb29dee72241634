import type { ClubRecord } from '../client/records/club'
import type { ClubHost } from '../clubs/club-host'
import { withClubStyles } from '../clubs/club-states'
import { lateView } from '../pieces/late-view'
import type { StateTable } from '../view/state-params'

const loadScreens = () => withClubStyles(import('../clubs/club-lists'))
const WineClub = lateView(async () => (await loadScreens()).WineClub)
const ClubWrapper = lateView(async () => (await loadScreens()).ClubWrapper)

/** The list of a store's wine clubs, and the page of one club. */
export interface ClubBrowsingScreens {
  wineClub: object
  club: { club?: ClubRecord }
}

/** What the two screens need from the page that shows them. */
interface ClubBrowsingHost {
  storeId(): string
  hostPage(): Pick<ClubHost, 'openClub'>
  goToClub(club: ClubRecord): void
  /** Called with the name that the store gives its clubs. */
  onClubsTitle?(title: string): void
}

/** The screens from which a shopper gets to a club's checkout, for the phone app and merchants' sites. */
export function createClubBrowsingScreens({
  storeId,
  hostPage,
  goToClub,
  onClubsTitle,
}: ClubBrowsingHost): StateTable<ClubBrowsingScreens> {
  const goToCheckout = (club: ClubRecord) =>
    hostPage().openClub('wineClubCheckout', { club, merchantId: storeId() })
  const showDetails = (club: ClubRecord) =>
    hostPage().openClub('wineClubSubscriptionInfo', { club, merchantId: storeId() })
  return {
    wineClub: {
      url: '/wine_club',
      view: () => (
        <div class="pm-content">
          <WineClub
            key={storeId()}
            merchantId={storeId()}
            onNamed={onClubsTitle}
            onGoToClub={goToClub}
            onGoToCheckout={goToCheckout}
          />
        </div>
      ),
    },
    club: {
      url: '/club',
      params: { club: undefined },
      remembered: false,
      view: ({ club }) =>
        club && (
          <div class="pm-content">
            <ClubWrapper
              key={club.id}
              merchantId={storeId()}
              clubId={club.id}
              club={club}
              onGoToCheckout={goToCheckout}
              onShowDetails={showDetails}
            />
          </div>
        ),
    },
  }
}

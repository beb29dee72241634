import type { ClubRecord } from '../client/records/club'
import type { ClubHost } from '../clubs/club-host'
import { withClubStyles } from '../clubs/club-screen-states'
import { lazyView } from '../pieces/lazy-view'
import type { StateTable } from '../view/state-params'

const loadScreens = () => withClubStyles(import('../clubs/club-lists'))
const ClubList = lazyView(async () => (await loadScreens()).WineClubList)
const ClubDetails = lazyView(async () => (await loadScreens()).ClubPage)

/** The screens from which a shopper gets to a club's checkout. */
export interface ClubBrowsingScreens {
  /** The list of a store's wine clubs. */
  wineClub: object
  /** The page of one club. */
  club: { club?: ClubRecord }
}

/** What the clubs' screens need from the phone app, or from the cart's page on a merchant's site. */
interface ClubBrowsingHost {
  storeId(): string
  page(): Pick<ClubHost, 'openClubScreen'>
  goToClub(club: ClubRecord): void
  /** Called when the list has loaded, with the name that the store gives its clubs. */
  onClubsNameLoaded?(title: string): void
}

export function createClubBrowsingScreens({
  storeId,
  page,
  goToClub,
  onClubsNameLoaded,
}: ClubBrowsingHost): StateTable<ClubBrowsingScreens> {
  const goToCheckout = (club: ClubRecord) =>
    page().openClubScreen('wineClubCheckout', { club, merchantId: storeId() })
  const showDetails = (club: ClubRecord) =>
    page().openClubScreen('wineClubSubscriptionInfo', { club, merchantId: storeId() })
  return {
    wineClub: {
      url: '/wine_club',
      view: () => (
        <div class="pm-content">
          <ClubList
            key={storeId()}
            merchantId={storeId()}
            onClubsNameLoaded={onClubsNameLoaded}
            onGoToClub={goToClub}
            onGoToCheckout={goToCheckout}
          />
        </div>
      ),
    },
    club: {
      url: '/club',
      params: { club: undefined },
      keepWhenLeft: false,
      view: ({ club }) =>
        club && (
          <div class="pm-content">
            <ClubDetails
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

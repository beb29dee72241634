/*
 * Defines the app's states for wine clubs by joining two views of its own with three states that
 * clubStates builds around the order shell. Choosing a club in the list goes to the club state
 * with the record as a parameter. Checkout and details go through the order shell instead, with
 * the club and the store's id.
 */
import type { ClubRecord } from '../../../client/records/club'
import { clubStates, inClubLook } from '../../../clubs/club-states'
import { lateView } from '../../../pieces/late-view'
import { unheard } from '../../../tools/unheard'
import type { StateTable } from '../../../view/state-params'
import { orderShell } from '../order-shell'
import { type PhoneStates, phoneStates } from '../phone-states'
import { currentStore } from '../store-in-app'

/**
 * Both views call this, but the module itself is evaluated only once.
 */
const lists = () => inClubLook(import('../../../clubs/club-lists'))
const WineClub = lateView(async () => (await lists()).WineClub)
const ClubWrapper = lateView(async () => (await lists()).ClubWrapper)

/**
 * A function rather than a constant, so that each use sees the store that is current at that
 * moment.
 */
const storeId = () => currentStore().merchant.id
/** In the header. */
const nameList = (title: string) => {
  // The name can arrive after the shopper has moved on, and without this check it would become the
  // title of another state.
  if (phoneStates().current?.name === 'wineClub') phoneStates().amend({ title })
}
const goToClub = (club: ClubRecord) => unheard(phoneStates().go('club', { club }))
const goToCheckout = (club: ClubRecord) =>
  orderShell().openClub('wineClubCheckout', { club, merchantId: storeId() })
const showDetails = (club: ClubRecord) =>
  orderShell().openClub('wineClubSubscriptionInfo', { club, merchantId: storeId() })

const header = { title: 'Wine Club', canGoBack: true }
/**
 * Of these three, the confirmation takes over only the header's title, not its canGoBack.
 */
const { wineClubCheckout, wineClubConfirmation, wineClubSubscriptionInfo } = clubStates(orderShell)

/**
 * Derived from clubStates, so a state added there is a type error here until the table has it.
 */
type Clubs = 'wineClub' | 'club' | keyof ReturnType<typeof clubStates>

/** The store's wine clubs, from their list to a membership. */
export const clubsInApp: Pick<StateTable<PhoneStates>, Clubs> = {
  wineClub: {
    url: '/wine_club',
    params: header,
    // Another store's id as the key makes the list start over.
    view: () => (
      <div class="pm-content">
        <WineClub
          key={storeId()}
          merchantId={storeId()}
          onNamed={nameList}
          onGoToClub={goToClub}
          onGoToCheckout={goToCheckout}
        />
      </div>
    ),
  },
  club: {
    url: '/club',
    params: { ...header, club: undefined },
    remembered: false,
    // The club is undefined unless the navigation passes one, and then there is nothing to draw.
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
  wineClubCheckout: {
    ...wineClubCheckout,
    params: { ...wineClubCheckout.params, ...header },
  },
  wineClubConfirmation: {
    ...wineClubConfirmation,
    params: { ...wineClubConfirmation.params, title: header.title },
  },
  wineClubSubscriptionInfo: {
    ...wineClubSubscriptionInfo,
    params: { ...wineClubSubscriptionInfo.params, ...header },
  },
}

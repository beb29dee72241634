import { lazyView } from '../pieces/lazy-view'
import { withStyleSheet } from '../tools/late-scripts'
import type { StateTable } from '../view/state-params'
import type { ClubHost, ClubScreens } from './club-host'

/** Loads a script together with the style sheet of the clubs' screens. */
export const withClubStyles = <Script,>(script: Promise<Script>) =>
  withStyleSheet(script, 'styles/club_screens')

const loadScreens = () => withClubStyles(import('./club-screens'))
const Checkout = lazyView(async () => (await loadScreens()).ClubCheckoutScreen)
const Confirmation = lazyView(async () => (await loadScreens()).SubscriptionConfirmation)
const Subscription = lazyView(async () => (await loadScreens()).SubscriptionInfo)

/**
 * Defines the screens of one club, for the phone app and for merchants' sites. After a reload these screens
 * are gone, because their URL doesn't name the club.
 */
export function clubScreenStates(page: () => ClubHost): StateTable<ClubScreens> {
  const keyOf = (club: { id: string }) => `${club.id} ${page().customerService.getCustomer()?.id}`
  return {
    wineClubCheckout: {
      url: '/wineClubCheckout',
      keepWhenLeft: false,
      params: { club: undefined, merchantId: undefined },
      view: ({ club, merchantId }) =>
        club &&
        merchantId && (
          <Checkout key={keyOf(club)} page={page()} club={club} merchantId={merchantId} />
        ),
    },
    wineClubConfirmation: {
      url: '/wineClubConfirmation',
      params: { data: undefined },
      view: ({ data }) => data && <Confirmation page={page()} subscription={data} />,
    },
    wineClubSubscriptionInfo: {
      url: '/wineClubSubscriptionInfo',
      keepWhenLeft: false,
      params: { club: undefined, merchantId: undefined },
      view: ({ club, merchantId }) =>
        club &&
        merchantId && (
          <Subscription key={keyOf(club)} page={page()} club={club} merchantId={merchantId} />
        ),
    },
  }
}

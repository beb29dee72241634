import { lateView } from '../pieces/late-view'
import { withStyleSheet } from '../tools/late-scripts'
import type { StateTable } from '../view/state-params'
import type { ClubHost, ClubStates } from './club-host'

/** With the look that only these screens have. */
export const withClubStyles = <Part,>(part: Promise<Part>) =>
  withStyleSheet(part, 'styles/club_screens')

const screens = () => withClubStyles(import('./club-screens'))
const Checkout = lateView(async () => (await screens()).ClubCheckoutScreen)
const Confirmation = lateView(async () => (await screens()).SubscriptionConfirmation)
const Info = lateView(async () => (await screens()).SubscriptionInfo)

/**
 * The way into a club, for every page that leads there. What a screen is about stands in no address: it
 * is asked for anew by whoever comes again.
 */
export function clubStates(host: () => ClubHost): StateTable<ClubStates> {
  const keyOf = (club: { id: string }) => `${club.id} ${host().customers.getCustomer()?.id}`
  return {
    wineClubCheckout: {
      url: '/wineClubCheckout',
      remembered: false,
      params: { club: undefined, merchantId: undefined },
      view: ({ club, merchantId }) =>
        club &&
        merchantId && (
          <Checkout key={keyOf(club)} host={host()} club={club} merchantId={merchantId} />
        ),
    },
    wineClubConfirmation: {
      url: '/wineClubConfirmation',
      params: { data: undefined },
      view: ({ data }) => data && <Confirmation host={host()} data={data} />,
    },
    wineClubSubscriptionInfo: {
      url: '/wineClubSubscriptionInfo',
      remembered: false,
      params: { club: undefined, merchantId: undefined },
      view: ({ club, merchantId }) =>
        club &&
        merchantId && <Info key={keyOf(club)} host={host()} club={club} merchantId={merchantId} />,
    },
  }
}

/** The way into a club comes together, with the first of these. */
export { ClubCheckoutScreen } from './club-checkout-screen'
export { SubscriptionConfirmation } from './subscription-confirmation'
export { SubscriptionInfo } from './subscription-info'

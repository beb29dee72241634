/** These three screens are in one script, which loads when a shopper opens any of them. */
export { ClubCheckoutScreen } from './club-checkout-screen'
export { SubscriptionConfirmation } from './subscription-confirmation'
export { SubscriptionInfo } from './subscription-info'

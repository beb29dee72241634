/** One script with all three screens, loaded with the first of them. */
export { ClubCheckoutScreen } from './club-checkout-screen'
export { SubscriptionConfirmation } from './subscription-confirmation'
export { SubscriptionInfo } from './subscription-info'

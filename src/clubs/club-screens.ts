export { ClubCheckoutScreen } from './club-checkout-screen'
export { SubscriptionConfirmation } from './subscription-confirmation'
export { SubscriptionInfo } from './subscription-info'

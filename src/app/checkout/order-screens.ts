/**
 * The payment and the confirmation are in one script, so that the confirmation is already loaded when an
 * order is sent. The shopper then sees it even if the connection is lost during the order.
 */
export { ConfirmationScreen } from './confirmation-screen'
export { PaymentScreen } from './payment-screen'

/**
 * One script with both screens. The confirmation is loaded before the order is sent, so that it can be shown
 * even if the connection is lost during the order.
 */
export { ConfirmationScreen } from './confirmation-screen'
export { PaymentScreen } from './payment-screen'

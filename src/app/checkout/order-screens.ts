/** Loaded together: the confirmation has to show even if the connection is lost during the order. */
export { ConfirmationScreen } from './confirmation-screen'
export { PaymentScreen } from './payment-screen'

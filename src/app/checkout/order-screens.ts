/** They come together: whoever has ordered sees so, also when her connection is gone by then. */
export { ConfirmationScreen } from './confirmation-screen'
export { PaymentScreen } from './payment-screen'

/*
 * Offers the checkout's card lists the ways to add a card that this phone and this app's
 * configuration allow. An action that isn't available is undefined, while typing a card is
 * possible everywhere.
 */
import type { Customer } from '../../../models/customer'
import { shellPlugin } from '../../../outside/native-shell'
import type { CardActions } from '../../../shopper/checkout/address-and-card-lists'
import { appConfig } from '../config/app-config-service'
import { useCardScanner } from './card-scanner'
import { nativeShell } from './native-shell-service'

/**
 * The payment service is imported at the first use of a card action, not at the start. Later calls
 * get the same module.
 */
const loadPaymentService = async () =>
  (await import('../../../shopper/payment-service')).paymentService()

/**
 * Returns the ways to add a card in the app: typed, scanned with a phone's camera, or from Apple Pay on
 * iPhones.
 */
export function getCardActions(): CardActions {
  const { allow_apple_pay, apple_pay_merchant_id } = appConfig().getParam('external_payments')
  // For example, an Android phone gets no `addApplePayCard` even if `allow_apple_pay` is true.
  return {
    createCreditCardToken: async (customer, card) =>
      (await loadPaymentService()).createCreditCardToken(customer as Customer, card),
    scanCard: shellPlugin('cardScanner') && useCardScanner,
    addApplePayCard:
      nativeShell().isIos() && allow_apple_pay
        ? async (customer, total) =>
            (await loadPaymentService()).addApplePayCard(customer as Customer, total, {
              paymentReceiver: appConfig().getParam('merchantName'),
              merchantIdentifier: apple_pay_merchant_id,
            })
        : undefined,
  }
}

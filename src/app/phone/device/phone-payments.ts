/*
 * Puts together the payment functions that the checkout gets on a phone. Tokens and wallet
 * payments go through `paymentService()`, and what this phone or store doesn't offer has no
 * function in the result.
 */
import type { Customer } from '../../../models/customer'
import { plugIn } from '../../../outside/native-shell'
import type { Payments } from '../../../shopper/checkout/shopper-lists'
import { paymentService } from '../../../shopper/payment-service'
import { appConfig } from '../config/app-config-service'
import { useCardScanner } from './card-scanner'
import { nativeShell } from './native-shell-service'

/** Cards as anywhere. A phone reads them with its camera, and may have a wallet of its own. */
export function phonePayments(): Payments {
  // These settings are read once, when the object is made, while the merchant's name is read at
  // each payment. On Android, or without `allow_apple_pay`, `payWithApple` is undefined.
  const { allow_apple_pay, apple_pay_merchant_id } = appConfig().getParam('external_payments')
  return {
    createCreditCardToken: (customer, card) =>
      paymentService().createCreditCardToken(customer as Customer, card),
    scanCard: plugIn('cardScanner') && useCardScanner,
    payWithApple:
      nativeShell().isIos() && allow_apple_pay
        ? (customer, total) =>
            paymentService().payWithApple(customer as Customer, total, {
              paymentReceiver: appConfig().getParam('merchantName'),
              merchantIdentifier: apple_pay_merchant_id,
            })
        : undefined,
  }
}

import type { WidgetEnd } from '../bridge/widget-end'
import type { Customer } from '../models/customer'
import type { PaymentMethod } from '../models/payment-method'
import { answerShopperCalls, requireSignIn } from '../shopper/answer-shopper-calls'
import { customerService } from '../shopper/customer-service'
import { type NewCard, paymentService } from '../shopper/payment-service'

type Change<Params> = (customer: Customer, params: Params) => Promise<unknown>

/**
 * Makes the changes to the shopper's profile that other windows ask for. If a change fails, the window that
 * asked gets the failure, too: the account's panel may be closed, and the shopper must learn of it.
 */
export function answerProfileCalls(page: WidgetEnd<'CustomerProfile'>) {
  const shopper = customerService()
  const payment = paymentService()

  page.registerCall(
    'phoneChange',
    change((customer, phone) =>
      shopper.changePhoneNumber(customer, typeof phone === 'object' ? phone.number : phone),
    ),
  )

  page.registerCall(
    'addDeliveryAddress',
    change((customer, { address, params }) =>
      shopper.addDeliveryAddress(customer, address, fields(params)),
    ),
  )
  page.registerCall(
    'addBillingAddress',
    change((customer, { address, params }) =>
      shopper.addBillingAddress(customer, address, fields(params)),
    ),
  )
  page.registerCall(
    'editDeliveryAddress',
    change((customer, { address, isDefault }) =>
      shopper.changeDeliveryAddress(customer, address, fields(isDefault)),
    ),
  )
  page.registerCall(
    'editBillingAddress',
    change((customer, { address, isDefault }) =>
      shopper.changeBillingAddress(customer, address, fields(isDefault)),
    ),
  )
  page.registerCall(
    'removeDeliveryAddress',
    change((customer, { address }) => shopper.removeDeliveryAddress(customer, address)),
  )
  page.registerCall(
    'removeBillingAddress',
    change((customer, { address }) => shopper.removeBillingAddress(customer, address)),
  )

  page.registerCall(
    'addCreditCard',
    change((customer, { braintreeData }) =>
      payment.createCreditCardToken(customer, braintreeData as NewCard),
    ),
  )
  page.registerCall(
    'setDefaultCreditCard',
    change((customer, { card }) => payment.setDefaultCard(customer, card)),
  )
  page.registerCall(
    'removeCreditCard',
    change((customer, { card }) => payment.removeCreditCard(customer, card as PaymentMethod)),
  )

  answerShopperCalls()
}

/**
 * Makes a call's handler from a change, for the shopper who is signed in. The call returns nothing, because
 * all windows receive the changed shopper anyway.
 */
function change<Params>(make: Change<Params>) {
  return async (params: Params) => {
    await make(requireSignIn(), params)
  }
}

/**
 * Reads the last argument of a call about an address. Older merchants' pages pass a boolean there: whether
 * the address becomes the default one.
 */
function fields(params: unknown): object | undefined {
  return typeof params === 'boolean' ? { default: params } : ((params as object) ?? undefined)
}

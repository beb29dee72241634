import type { WidgetEndpoint } from '../bridge/widget-endpoint'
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
export function answerProfileCalls(page: WidgetEndpoint<'CustomerProfile'>) {
  const shopper = customerService()
  const payment = paymentService()

  page.registerCall(
    'phoneChange',
    handlerOf((customer, phone) =>
      shopper.changePhoneNumber(customer, typeof phone === 'object' ? phone.number : phone),
    ),
  )

  page.registerCall(
    'addDeliveryAddress',
    handlerOf((customer, { address, params }) =>
      shopper.addDeliveryAddress(customer, address, addressParams(params)),
    ),
  )
  page.registerCall(
    'addBillingAddress',
    handlerOf((customer, { address, params }) =>
      shopper.addBillingAddress(customer, address, addressParams(params)),
    ),
  )
  page.registerCall(
    'editDeliveryAddress',
    handlerOf((customer, { address, isDefault }) =>
      shopper.changeDeliveryAddress(customer, address, addressParams(isDefault)),
    ),
  )
  page.registerCall(
    'editBillingAddress',
    handlerOf((customer, { address, isDefault }) =>
      shopper.changeBillingAddress(customer, address, addressParams(isDefault)),
    ),
  )
  page.registerCall(
    'removeDeliveryAddress',
    handlerOf((customer, { address }) => shopper.removeDeliveryAddress(customer, address)),
  )
  page.registerCall(
    'removeBillingAddress',
    handlerOf((customer, { address }) => shopper.removeBillingAddress(customer, address)),
  )

  page.registerCall(
    'addCreditCard',
    handlerOf((customer, { braintreeData }) =>
      payment.createCreditCardToken(customer, braintreeData as NewCard),
    ),
  )
  page.registerCall(
    'setDefaultCreditCard',
    handlerOf((customer, { card }) => payment.setDefaultCard(customer, card)),
  )
  page.registerCall(
    'removeCreditCard',
    handlerOf((customer, { card }) => payment.removeCreditCard(customer, card as PaymentMethod)),
  )

  answerShopperCalls()
}

/**
 * Makes a call's handler from a change, for the shopper who is signed in. The call returns nothing, because
 * all windows receive the changed shopper anyway.
 */
function handlerOf<Params>(make: Change<Params>) {
  return async (params: Params) => {
    await make(requireSignIn(), params)
  }
}

/**
 * Reads the last argument of a call about an address. Older merchants' pages pass a boolean there: whether
 * the address becomes the default one.
 */
function addressParams(params: unknown): object | undefined {
  return typeof params === 'boolean' ? { default: params } : ((params as object) ?? undefined)
}

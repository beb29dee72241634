import type { WidgetEndpoint } from '../bridge/widget-endpoint'
import type { Customer } from '../models/customer'
import type { PaymentMethod } from '../models/payment-method'
import { answerShopperCalls, requireCustomer } from '../shopper/answer-shopper-calls'
import { customerService } from '../shopper/customer-service'
import { type NewCard, paymentService } from '../shopper/payment-service'

type ChangeProfile<Params> = (customer: Customer, params: Params) => Promise<unknown>

/**
 * Makes the changes to the shopper's profile that other windows ask for. If a change fails, the window that
 * asked gets the failure, too: the account's panel may be closed, and the shopper must learn of it.
 */
export function registerProfileCalls(page: WidgetEndpoint<'CustomerProfile'>) {
  const shopper = customerService()
  const payment = paymentService()

  page.registerCall(
    'phoneChange',
    createHandler((customer, phone) =>
      shopper.changePhoneNumber(customer, typeof phone === 'object' ? phone.number : phone),
    ),
  )

  page.registerCall(
    'addDeliveryAddress',
    createHandler((customer, { address, params }) =>
      shopper.addDeliveryAddress(customer, address, readAddressParams(params)),
    ),
  )
  page.registerCall(
    'addBillingAddress',
    createHandler((customer, { address, params }) =>
      shopper.addBillingAddress(customer, address, readAddressParams(params)),
    ),
  )
  page.registerCall(
    'editDeliveryAddress',
    createHandler((customer, { address, isDefault }) =>
      shopper.changeDeliveryAddress(customer, address, readAddressParams(isDefault)),
    ),
  )
  page.registerCall(
    'editBillingAddress',
    createHandler((customer, { address, isDefault }) =>
      shopper.changeBillingAddress(customer, address, readAddressParams(isDefault)),
    ),
  )
  page.registerCall(
    'removeDeliveryAddress',
    createHandler((customer, { address }) => shopper.removeDeliveryAddress(customer, address)),
  )
  page.registerCall(
    'removeBillingAddress',
    createHandler((customer, { address }) => shopper.removeBillingAddress(customer, address)),
  )

  page.registerCall(
    'addCreditCard',
    createHandler((customer, { braintreeData }) =>
      payment.createCreditCardToken(customer, braintreeData as NewCard),
    ),
  )
  page.registerCall(
    'setDefaultCreditCard',
    createHandler((customer, { card }) => payment.setDefaultCard(customer, card)),
  )
  page.registerCall(
    'removeCreditCard',
    createHandler((customer, { card }) =>
      payment.removeCreditCard(customer, card as PaymentMethod),
    ),
  )

  answerShopperCalls()
}

/**
 * Makes a call's handler from a change, for the shopper who is signed in. The call returns nothing, because
 * all windows receive the changed shopper anyway.
 */
function createHandler<Params>(make: ChangeProfile<Params>) {
  return async (params: Params) => {
    await make(requireCustomer(), params)
  }
}

/**
 * Reads the last argument of a call about an address. Older merchants' pages pass a boolean there: whether
 * the address becomes the default one.
 */
function readAddressParams(params: unknown): object | undefined {
  return typeof params === 'boolean' ? { default: params } : ((params as object) ?? undefined)
}

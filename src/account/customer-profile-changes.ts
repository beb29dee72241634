import type { WidgetEndpoint } from '../bridge/widget-endpoint'
import type { Customer } from '../models/customer'
import type { PaymentMethod } from '../models/payment-method'
import { answerAccountCalls, requireCustomer } from '../shopper/answer-account-calls'
import { customerService } from '../shopper/customer-service'
import { type NewCard, paymentService } from '../shopper/payment-service'

type ChangeProfile<Params> = (customer: Customer, params: Params) => Promise<unknown>

/**
 * Registers the calls with which other windows change the shopper's profile. The calling window gets the
 * reason for a failure, and shows it: this page may be hidden.
 */
export function registerProfileCalls(page: WidgetEndpoint<'CustomerProfile'>) {
  const payment = paymentService()

  page.registerCall(
    'phoneChange',
    forSignedInShopper((customer, phone) =>
      customerService().changePhoneNumber(
        customer,
        typeof phone === 'object' ? phone.number : phone,
      ),
    ),
  )

  page.registerCall(
    'addDeliveryAddress',
    forSignedInShopper((customer, { address, params }) =>
      customerService().addDeliveryAddress(customer, address, readAddressParams(params)),
    ),
  )
  page.registerCall(
    'addBillingAddress',
    forSignedInShopper((customer, { address, params }) =>
      customerService().addBillingAddress(customer, address, readAddressParams(params)),
    ),
  )
  page.registerCall(
    'editDeliveryAddress',
    forSignedInShopper((customer, { address, isDefault }) =>
      customerService().changeDeliveryAddress(customer, address, readAddressParams(isDefault)),
    ),
  )
  page.registerCall(
    'editBillingAddress',
    forSignedInShopper((customer, { address, isDefault }) =>
      customerService().changeBillingAddress(customer, address, readAddressParams(isDefault)),
    ),
  )
  page.registerCall(
    'removeDeliveryAddress',
    forSignedInShopper((customer, { address }) =>
      customerService().removeDeliveryAddress(customer, address),
    ),
  )
  page.registerCall(
    'removeBillingAddress',
    forSignedInShopper((customer, { address }) =>
      customerService().removeBillingAddress(customer, address),
    ),
  )

  page.registerCall(
    'addCreditCard',
    forSignedInShopper((customer, { braintreeData }) =>
      payment.createCreditCardToken(customer, braintreeData as NewCard),
    ),
  )
  page.registerCall(
    'setDefaultCreditCard',
    forSignedInShopper((customer, { card }) => payment.setDefaultCard(customer, card)),
  )
  page.registerCall(
    'removeCreditCard',
    forSignedInShopper((customer, { card }) =>
      payment.removeCreditCard(customer, card as PaymentMethod),
    ),
  )

  answerAccountCalls()
}

/**
 * Creates the handler of a call that changes the signed-in shopper's profile. The call returns nothing,
 * because all windows receive the changed profile anyway.
 */
function forSignedInShopper<Params>(changeProfile: ChangeProfile<Params>) {
  return async (params: Params) => {
    await changeProfile(requireCustomer(), params)
  }
}

/**
 * Reads what a call sends along with an address. Some merchants' pages still send a boolean: whether the
 * address becomes the default one.
 */
function readAddressParams(params: unknown): object | undefined {
  return typeof params === 'boolean' ? { default: params } : ((params as object) ?? undefined)
}

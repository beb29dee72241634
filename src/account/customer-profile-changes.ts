import type { WidgetEnd } from '../bridge/widget-end'
import type { Customer } from '../models/customer'
import type { PaymentMethod } from '../models/payment-method'
import { answerShopperCalls, requireSignIn } from '../shopper/answer-shopper-calls'
import { customerService } from '../shopper/customer-service'
import { type NewCard, paymentService } from '../shopper/payment-service'

type Change<Given> = (customer: Customer, given: Given) => Promise<unknown>

/**
 * Makes the changes of the shopper that other windows ask for. What fails is told there, too: this
 * page may be out of sight.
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

/** Answers once the change is made, without a word: the changed shopper is on her way to all. */
function change<Given>(make: Change<Given>) {
  return async (given: Given) => {
    await make(requireSignIn(), given)
  }
}

/** In older pages a bare flag says whether an address becomes the default one. */
function fields(given: unknown): object | undefined {
  return typeof given === 'boolean' ? { default: given } : ((given as object) ?? undefined)
}

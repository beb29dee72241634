import { call } from '../bridge/remote-function'
import type { CustomerCopy } from '../models/customer-account'
import { requestNonceForShopper } from './cards/request-nonce-for-shopper'
import type { Customers } from './customer-holder'
import type { NewCard } from './payment-service'
import { showRefusal } from './show-refusal'

/**
 * Cards on the cart's page of a merchant's site. The window that owns the shopper makes each change;
 * a new card is handed to the processor here, and only its nonce travels there.
 */
export class PaymentWidgetService {
  constructor(private readonly customers: Pick<Customers, 'getCustomer'>) {}

  async createCreditCardToken(customer: Partial<CustomerCopy>, card: NewCard) {
    const isTyped = typeof card === 'object' && 'number' in card
    const whoIsHere = () => this.customers.getCustomer()
    const braintreeData = isTyped
      ? { nonce: await requestNonceForShopper(customer, card, whoIsHere) }
      : card
    return call('Cart_addCreditCard', { braintreeData })
  }

  removeCreditCard(_customer: unknown, card: object) {
    return showRefusal(call('Cart_removeCreditCard', { card }))
  }

  setDefaultCard(_customer: unknown, card: object) {
    return showRefusal(call('Cart_setDefaultCreditCard', { card }))
  }
}

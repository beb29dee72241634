import { call } from '../bridge/remote-function'
import type { CustomerCopy } from '../models/customer-account'
import type { AnyCustomerService } from './base-customer-service'
import { requestNonceForShopper } from './cards/request-nonce-for-shopper'
import type { NewCard } from './payment-service'
import { withErrorMessage } from './with-error-message'

/**
 * Lets shoppers add and remove their cards in the cart of a merchant's site. The frame with the shopper's
 * account saves these changes. That frame never gets a card's number, only a nonce: a text with which the
 * backend can use the card once.
 */
export class PaymentWidgetService {
  constructor(private readonly customerService: Pick<AnyCustomerService, 'getCustomer'>) {}

  /** Saves a new card in the shopper's account. */
  async createCreditCardToken(customer: Partial<CustomerCopy>, card: NewCard) {
    const isTyped = typeof card === 'object' && 'number' in card
    const currentCustomer = () => this.customerService.getCustomer()
    const braintreeData = isTyped
      ? { nonce: await requestNonceForShopper(customer, card, currentCustomer) }
      : card
    return call('Cart_addCreditCard', { braintreeData })
  }

  removeCreditCard(_customer: unknown, card: object) {
    return withErrorMessage(call('Cart_removeCreditCard', { card }))
  }

  setDefaultCard(_customer: unknown, card: object) {
    return withErrorMessage(call('Cart_setDefaultCreditCard', { card }))
  }
}

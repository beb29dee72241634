import type { FinalCustomer } from '../client/records/order'
import type { CustomerCopy } from './customer-account'

/**
 * Creates the part of an order that describes the customer: who pays, how, and the addresses. `customer` may
 * be a copy from another window, which has no methods, so only its fields are read.
 */
export function generateCustomer(customer: Partial<CustomerCopy>): FinalCustomer {
  const { id, phone_number, default_address: address, billing_address, storeCredits } = customer
  if (address?.street && !address.street_address) address.street_address = address.street
  const { type, val } = customer.cardChoice ?? {}
  if (!type || !val || !id || !phone_number) {
    throw new Error('Must include CreditCard info, UserId and PhoneNumber')
  }
  const storedMethod = customer.creditCards?.find(card => card.token === val)
  return {
    id,
    phone_number,
    address,
    billing_address,
    payment_method: storedMethod
      ? {
          payment_method: val,
          payment_method_token: val,
          payment_gateway: storedMethod.paymentGateway ?? '',
        }
      : { [type]: val },
    storeCredits,
  }
}

/*
 * Builds the account record that clients receive from the stored customer. The default address is
 * the flagged one in the address list. The billing address comes from the separate billing list
 * first, then from an address flagged for billing, and stays undefined if neither has one.
 */
import type { AccountAnswer, CustomerRecord } from '../../../src/client/records/customer'
import type { Customer } from '../state/customer'

export function customerRecord(customer: Customer): CustomerRecord {
  const { addresses, billingAddresses } = customer
  return {
    id: customer.id,
    email: customer.email,
    customer_info: {
      id: customer.customerInfoId,
      name: customer.name,
      image: customer.image,
      phone_number: customer.phone,
      date_of_birth: customer.dateOfBirth,
      addresses,
      billing_addresses: billingAddresses,
      default_address: addresses.find(address => address.default),
      billing_address:
        billingAddresses.find(address => address.default) ??
        addresses.find(address => address.default_billing_address),
    },
    credit_cards: customer.cards,
  }
}

export function createCustomerAnswer(customer: Customer): AccountAnswer {
  return { customer_user: customerRecord(customer) }
}

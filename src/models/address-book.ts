import { type ApiResult, succeeded } from '../client/api-result'
import type { AddressRecord } from '../client/records/address'

interface AddressBook {
  deliveryAddresses: AddressRecord[]
  /** The addresses that are only for billing. */
  billingAddresses: AddressRecord[]
  /** The delivery addresses, then those that are only for billing. */
  allAddresses: AddressRecord[]
  /** The default delivery address, or `{}`. The backend's records have this name, too. */
  default_address?: AddressRecord
  /** The default billing address, or `{}`. It may also be one of the delivery addresses. */
  billing_address?: AddressRecord
}

/** The backend's answer to a change of an address: all delivery addresses, or all billing addresses. */
type AddressAnswer = ApiResult<{ addresses?: AddressRecord[] }>

const isDefault = (address: AddressRecord) => address.default
const isDefaultForBilling = (address: AddressRecord) => address.default_billing_address

/**
 * Stores the delivery addresses of an answer in the shopper's address book. After a refusal the book stays as it is.
 * Returns the answer.
 */
export function addressHandler<Answer extends AddressAnswer>(book: AddressBook, answer: Answer) {
  if (!succeeded(answer)) return answer
  const addresses = (answer.data?.addresses ?? []).map(copyOfAddress)
  book.deliveryAddresses = addresses
  book.default_address = copyOfAddress(addresses.find(isDefault))
  // A delivery address that is marked as the default for billing wins over the default of the billing addresses.
  book.billing_address = copyOfAddress(
    addresses.find(isDefaultForBilling) ?? book.billingAddresses.find(isDefault),
  )
  book.allAddresses = [...addresses, ...book.billingAddresses]
  return answer
}

/**
 * Does the same for the billing addresses. Here their own default wins over a delivery address that is marked for
 * billing, because the list that has just changed counts first.
 */
export function billingAddressHandler<Answer extends AddressAnswer>(
  book: AddressBook,
  answer: Answer,
) {
  if (!succeeded(answer)) return answer
  const addresses = (answer.data?.addresses ?? []).map(copyOfAddress)
  book.billingAddresses = addresses
  book.billing_address = copyOfAddress(
    addresses.find(isDefault) ?? book.deliveryAddresses.find(isDefaultForBilling),
  )
  book.allAddresses = [...book.deliveryAddresses, ...addresses]
  return answer
}

/** Copies an address, with the older field `street` as `street_address`. Without an address: `{}`. */
export function copyOfAddress(address?: AddressRecord): AddressRecord {
  const { street, ...copy } = address ?? {}
  if (street && !copy.street_address) copy.street_address = street
  return copy
}

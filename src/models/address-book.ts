import { type ApiResult, succeeded } from '../client/api-result'
import type { AddressRecord } from '../client/records/address'

interface AddressBook {
  deliveryAddresses: AddressRecord[]
  billingAddresses: AddressRecord[]
  /** For delivery first, then those kept only for billing. */
  allAddresses: AddressRecord[]
  default_address?: AddressRecord
  billing_address?: AddressRecord
}

/** Every change of an address is answered with the whole list of its kind. */
type AddressAnswer = ApiResult<{ addresses?: AddressRecord[] }>

const isDefault = (address: AddressRecord) => address.default
const pays = (address: AddressRecord) => address.default_billing_address

// Either list may name the billing address. The one that has just changed has the first word; when it
// names none, what the other one says still holds.

/** Takes over the delivery list. */
export function addressHandler<Answer extends AddressAnswer>(book: AddressBook, answer: Answer) {
  if (!succeeded(answer)) return answer
  const addresses = (answer.data?.addresses ?? []).map(copyOfAddress)
  book.deliveryAddresses = addresses
  book.default_address = copyOfAddress(addresses.find(isDefault))
  book.billing_address = copyOfAddress(
    addresses.find(pays) ?? book.billingAddresses.find(isDefault),
  )
  book.allAddresses = [...addresses, ...book.billingAddresses]
  return answer
}

/** Takes over the addresses that are kept only for billing. */
export function billingAddressHandler<Answer extends AddressAnswer>(
  book: AddressBook,
  answer: Answer,
) {
  if (!succeeded(answer)) return answer
  const addresses = (answer.data?.addresses ?? []).map(copyOfAddress)
  book.billingAddresses = addresses
  book.billing_address = copyOfAddress(
    addresses.find(isDefault) ?? book.deliveryAddresses.find(pays),
  )
  book.allAddresses = [...book.deliveryAddresses, ...addresses]
  return answer
}

/** Without an address an empty record. The older `street` fills in for a missing street address. */
export function copyOfAddress(address?: AddressRecord): AddressRecord {
  const { street, ...copy } = address ?? {}
  if (street && !copy.street_address) copy.street_address = street
  return copy
}

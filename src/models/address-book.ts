import { type ApiResult, succeeded } from '../client/api-result'
import type { AddressRecord } from '../client/records/address'

export interface AddressBook {
  deliveryAddresses: AddressRecord[]
  billingAddresses: AddressRecord[]
  /** For delivery first, then those kept only for billing. */
  allAddresses: AddressRecord[]
  default_address?: AddressRecord
  billing_address?: AddressRecord
}

/** Every change of an address is answered with the whole list of its kind. */
type AddressAnswer = ApiResult<{ addresses?: AddressRecord[] }>

/** Takes over the delivery list, which may also name the billing address. */
export function addressHandler<Answer extends AddressAnswer>(book: AddressBook, answer: Answer) {
  if (!succeeded(answer)) return answer
  const addresses = answer.data?.addresses ?? []
  book.deliveryAddresses = addresses
  book.default_address = copyOfAddress(addresses.find(address => address.default))
  book.billing_address = copyOfAddress(addresses.find(address => address.default_billing_address))
  book.allAddresses = [...addresses, ...book.billingAddresses]
  return answer
}

/** Takes over the addresses that are kept only for billing. */
export function billingAddressHandler<Answer extends AddressAnswer>(
  book: AddressBook,
  answer: Answer,
) {
  if (!succeeded(answer)) return answer
  const addresses = answer.data?.addresses ?? []
  book.billingAddresses = addresses
  book.billing_address = copyOfAddress(addresses.find(address => address.default))
  book.allAddresses = [...book.deliveryAddresses, ...addresses]
  return answer
}

/** Without an address an empty record. The older `street` fills in for a missing street address. */
export function copyOfAddress(address?: AddressRecord): AddressRecord {
  const { street, ...copy } = address ?? {}
  if (street && !copy.street_address) copy.street_address = street
  return copy
}

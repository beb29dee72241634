import type { MerchantRecord } from '../client/records/merchant'
import { isBlank } from '../tools/is-blank'

/** A store's name and address on one line; nothing for a store that is not known. */
export function addressFormat(store?: MerchantRecord | null): string | null {
  if (!store || isBlank(store)) return null
  const { street_address, city, state, zipcode } = store.address ?? {}
  return `${store.name}: ${street_address}, ${city}, ${state} ${zipcode}`
}

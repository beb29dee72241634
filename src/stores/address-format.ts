import type { MerchantRecord } from '../client/records/merchant'
import { isBlank } from '../tools/is-blank'

/** "Elm Wines: 1 Elm St, Bristol, RI 02809", as far as it is known; nothing for an empty record. */
export function addressFormat(store?: MerchantRecord | null): string | null {
  if (!store || isBlank(store)) return null
  const { street_address, city, state, zipcode } = store.address ?? {}
  const region = joined([state, zipcode], ' ')
  return joined([store.name, joined([street_address, city, region], ', ')], ': ')
}

const joined = (parts: readonly unknown[], separator: string) =>
  parts.filter(Boolean).join(separator)

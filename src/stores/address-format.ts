import type { MerchantRecord } from '../client/records/merchant'
import { isBlank } from '../tools/is-blank'

/**
 * A store's name and address in one line, like "Elm Wines: 1 Elm St, Bristol, RI 02809". Missing parts are
 * left out. Null for an empty record. For views, though none uses it now.
 */
export function addressFormat(store?: MerchantRecord | null): string | null {
  if (!store || isBlank(store)) return null
  const { street_address, city, state, zipcode } = store.address ?? {}
  const region = joinPresent([state, zipcode], ' ')
  return joinPresent([store.name, joinPresent([street_address, city, region], ', ')], ': ')
}

const joinPresent = (parts: readonly unknown[], separator: string) =>
  parts.filter(Boolean).join(separator)

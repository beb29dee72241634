import type { MerchantAddress } from '../client/records/merchant'
import { highlight } from '../pieces/highlight'

/** All of an address but the street, like "Providence, RI 02903, US". */
function regionText({ city, state, zipcode, country_code }: MerchantAddress): string {
  return [city, [state, zipcode].filter(Boolean).join(' '), country_code].filter(Boolean).join(', ')
}

interface StoreAddressLinesProps {
  address?: MerchantAddress | null
  /** The search text, which is highlighted in the address. */
  searchText?: string
}

/** A store's address. Some stores only ship their products and have none: then nothing is drawn. */
export function StoreAddressLines({ address, searchText }: StoreAddressLinesProps) {
  const { street_address } = address ?? {}
  const region = regionText(address ?? {})
  if (!street_address && !region) return null
  return (
    <span class="merchant-address" translate={false}>
      {highlight(street_address, searchText)}
      {street_address && region && ', '}
      <span>{highlight(region, searchText)}</span>
    </span>
  )
}

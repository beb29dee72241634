import type { MerchantAddress } from '../client/records/merchant'
import { highlight } from '../pieces/highlight'

/** Like "Providence, RI 02903, US" */
function regionText({ city, state, zipcode, country_code }: MerchantAddress): string {
  return [city, [state, zipcode].filter(Boolean).join(' '), country_code].filter(Boolean).join(', ')
}

interface MerchantAddressLinesProps {
  address?: MerchantAddress | null
  /** The search text, which is highlighted in the address. */
  searchText?: string
}

/** A store's address. Draws nothing for a store without an address, which may only ship its products. */
export function MerchantAddressLines({ address, searchText }: MerchantAddressLinesProps) {
  const { street_address } = address ?? {}
  const town = regionText(address ?? {})
  if (!street_address && !town) return null
  return (
    <span class="merchant-address" translate={false}>
      {highlight(street_address, searchText)}
      {street_address && town && ', '}
      <span>{highlight(town, searchText)}</span>
    </span>
  )
}

import type { MerchantAddress } from '../client/records/merchant'
import { highlight } from '../pieces/highlight'

/** Like "Providence, RI 02903, US" */
function townOf({ city, state, zipcode, country_code }: MerchantAddress): string {
  return [city, [state, zipcode].filter(Boolean).join(' '), country_code].filter(Boolean).join(', ')
}

interface MerchantAddressLinesProps {
  address?: MerchantAddress | null
  /** The search text, which is highlighted in the address. */
  searched?: string
}

/** A store's address. Draws nothing for a store without an address, which may only ship its products. */
export function MerchantAddressLines({ address, searched }: MerchantAddressLinesProps) {
  const { street_address } = address ?? {}
  const town = townOf(address ?? {})
  if (!street_address && !town) return null
  return (
    <span class="merchant-address" translate={false}>
      {highlight(street_address, searched)}
      {street_address && town && ', '}
      <span>{highlight(town, searched)}</span>
    </span>
  )
}

import type { MerchantAddress } from '../client/records/merchant'
import { highlight } from '../pieces/highlight'

/** "Providence, RI 02903, US" */
function townOf({ city, state, zipcode, country_code }: MerchantAddress): string {
  return [city, [state, zipcode].filter(Boolean).join(' '), country_code].filter(Boolean).join(', ')
}

interface MerchantAddressLinesProps {
  address?: MerchantAddress | null
  /** What the shopper has looked for is marked in it. */
  searched?: string
}

/** Where a store is; the town stays in one line. A store that only ships may have no address. */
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

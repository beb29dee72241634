import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { AddressRecord } from '../client/records/address'
import { addressOfPlace, type PlaceRecord } from '../outside/address-of-place'
import { capitalize } from '../tools/capitalize'
import { isBlank } from '../tools/is-blank'

type Address = Partial<Record<keyof AddressRecord, unknown>>

/** Fields that nobody is asked for by name. */
const UNNAMED = ['street', 'apt', 'title']

const LABELS: Record<string, string> = {
  street_address: 'Street Address',
  street_number: 'Street Number',
  number: 'Card Number',
  month: 'Exp. Month',
  year: 'Exp. Year',
}

const NEEDED = ['street_address', 'city', 'state', 'zipcode'] as const

/** What forms and screens want to know of an address. */
export const addressService = {
  /** Nothing for a place without a house number: no courier would find it. */
  autocompleteFormat(place?: PlaceRecord | null, zipcode?: string): AddressRecord | undefined {
    let address: ReturnType<typeof addressOfPlace> | undefined
    try {
      address = addressOfPlace(place, zipcode)
      if (address.street_address && !address.street_number) throw new Error('No street number')
      return address as AddressRecord
    } catch (failure) {
      console.error("Can't autocomplete address", failure)
      // Where it was is the shopper's own business: only what went wrong is told.
      tracker().trackException((failure as Error).message)
    }
  },

  /** "Please Enter: Zipcode, Card Number": what is empty in a form's data, in its order. */
  formatKeys(data: object): string {
    const missing = Object.entries(data)
      .filter(([name, value]) => !value && !UNNAMED.includes(name))
      .map(([name]) => LABELS[name] ?? capitalize(name))
    return `Please Enter: ${missing.join(', ')}`
  },

  /** Whether an address is missing, or something that it has a place for. */
  addressCheck(address?: Address | null): boolean {
    if (!address || !Object.keys(address).length) return true
    return NEEDED.some(field => field in address && !address[field])
  },

  /** Whether all that a form asks for is filled in. */
  allPaymentInfo: (data: object): boolean => Object.values(data).every(Boolean),

  toFullAddress: (address: Address): string => NEEDED.map(field => address[field] ?? '').join(', '),

  /** Whether an order can go there. */
  isAddressValid(address: Address, needsZip = false): boolean {
    const { street_number, street_address, city, state, country_code, place_id, zipcode } = address
    const needed = [street_number, street_address, city, state, country_code, place_id]
    return ![...needed, ...(needsZip ? [zipcode] : [])].some(isBlank)
  },
}

/** An address on one line: "Office - 1 Main St, Boston, MA, USA, Apt: #4B". */
export function customerAddress(address?: AddressRecord | null, addTitle = false): string {
  if (!address) return 'Address missing'
  const { title, full_address, apt } = address
  const line = [full_address, apt && `Apt: #${apt}`].filter(Boolean).join(', ')
  return addTitle ? `${title || 'Home'} - ${line}` : line
}

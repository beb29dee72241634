import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { AddressRecord } from '../client/records/address'
import { addressOfPlace, type PlaceRecord } from '../outside/address-of-place'
import { capitalize } from '../tools/capitalize'
import { isBlank } from '../tools/is-blank'
import type { PublicText } from '../tools/public-text'

type Address = Partial<Record<keyof AddressRecord, unknown>>

/** Fields that may stay empty. The message about empty fields doesn't name them. */
const OPTIONAL_FIELDS = ['street', 'apt', 'title']

const FIELD_LABELS: Record<string, string> = {
  street_address: 'Street Address',
  street_number: 'Street Number',
  number: 'Card Number',
  month: 'Exp. Month',
  year: 'Exp. Year',
}

const REQUIRED_FIELDS = ['street_address', 'city', 'state', 'zipcode'] as const

/** Checks addresses, and formats them as texts. */
export const addressService = {
  /**
   * Converts a place from the map to an address. Returns undefined if no courier would find the place: its
   * street has no house number, or its position is unknown.
   */
  autocompleteFormat(place?: PlaceRecord | null, zipcode?: string): AddressRecord | undefined {
    let address: ReturnType<typeof addressOfPlace> | undefined
    try {
      address = addressOfPlace(place, zipcode)
      if (address.street_address && !address.street_number) throw new Error('No street number')
      return address as AddressRecord
    } catch (failure) {
      console.error("Can't autocomplete address", failure)
      tracker().trackException('No complete address')
    }
  },

  /** The message about a form's empty fields, in the form's order: "Please Enter: Zipcode, Card Number". */
  formatKeys(data: object): PublicText {
    const missing = Object.entries(data)
      .filter(([name, value]) => !value && !OPTIONAL_FIELDS.includes(name))
      .map(([name]) => FIELD_LABELS[name] ?? capitalize(name))
    return `Please Enter: ${missing.join(', ')}` as PublicText
  },

  /** Returns true for a missing or incomplete address. Only fields that the record has are checked. */
  addressCheck(address?: Address | null): boolean {
    if (!address || !Object.keys(address).length) return true
    return REQUIRED_FIELDS.some(field => field in address && !address[field])
  },

  /** Whether every field of a payment form is filled in. */
  allPaymentInfo: (data: object): boolean => Object.values(data).every(Boolean),

  /** The address for a search on the map. The shopper sees `customerAddress` instead. */
  toFullAddress: (address: Address): string =>
    REQUIRED_FIELDS.map(field => address[field] ?? '').join(', '),

  /** Whether all fields that a delivery needs are filled in. */
  isAddressValid(address: Address, needsZip = false): boolean {
    const { street_number, street_address, city, state, country_code, place_id, zipcode } = address
    const needed = [street_number, street_address, city, state, country_code, place_id]
    return ![...needed, ...(needsZip ? [zipcode] : [])].some(isBlank)
  },
}

/** The address as the shopper sees it: "Office - 1 Main St, Boston, MA, USA, Apt: #4B". */
export function customerAddress(address?: AddressRecord | null, addTitle = false): string {
  if (!address) return 'Address missing'
  const { title, full_address, apt } = address
  const line = [full_address, apt && `Apt: #${apt}`].filter(Boolean).join(', ')
  return addTitle ? `${title || 'Home'} - ${line}` : line
}

import type { AddressRecord } from '../client/records/address'

/** A place as the maps service describes it. */
export interface PlaceRecord {
  address_components?: { long_name: string; short_name: string; types: string[] }[]
  geometry?: {
    location?: { lat(): number; lng(): number }
    /** Where a driver stops. */
    access_points?: { location: { lat: number; lng: number } }[]
  }
  place_id?: string
  formatted_address?: string
  /** What the shopper typed; the service itself has it among the components. */
  zipcode?: string
}

const CITY_FOR_WANT_OF_A_BETTER = [
  'sublocality_level_1',
  'administrative_area_level_3',
  'political',
  'sublocality',
]

/**
 * An address as the backend keeps it. A field that the place does not tell is null; the order of
 * the fields is that in which forms ask for the missing ones.
 */
export function addressOfPlace(place?: PlaceRecord | null, zipcode?: string) {
  const address: PlaceAddress = {
    street_address: null,
    city: null,
    state: null,
    street_number: null,
    zipcode: null,
    place_id: null,
    location: { lat: null, lng: null },
  }
  if (!place?.address_components) return address

  for (const { long_name, short_name, types } of place.address_components) {
    const [kind = ''] = types
    if (kind === 'street_number') address.street_number = long_name
    else if (kind === 'premise' || kind === 'route') address.street_address = long_name
    else if (kind === 'locality') address.city = long_name
    else if (CITY_FOR_WANT_OF_A_BETTER.includes(kind)) address.city ||= long_name
    else if (kind === 'administrative_area_level_1') address.state = short_name
    else if (kind === 'postal_code') address.zipcode = long_name || place.zipcode || null
    else if (kind === 'country') address.country_code = short_name
  }
  address.location = positionOf(place)
  address.place_id = place.place_id ?? null
  const { street_number, street_address } = address
  if (street_number)
    address.street_address = [street_number, street_address].filter(Boolean).join(' ')
  else address.street_number = houseNumberIn(street_address) ?? null
  address.zipcode ||= zipcode ?? null
  return address
}

/** "12A" of "12A Benefit Street"; nothing of "5th Avenue", which names no house. */
export function houseNumberIn(street?: string | null): string | undefined {
  return /^\d+(-\d+)?[a-z]?\b/i.exec(street ?? '')?.[0]
}

/** A number after one of these is a road's, a post box's or an apartment's. */
const NO_HOUSE_FOLLOWS =
  /(^|\W)(route|rte|highway|hwy|interstate|(county|state) (road|rd)|us|box|apt|apartment|suite|ste|unit|floor|fl)\W*$/i

/**
 * The house number of a street that a shopper has typed. In many countries it stands last: "5a" of
 * "Hauptstraße 5a". It is no house in "Highway 1" or "Benefit Street, Apt. 3".
 */
export function typedHouseNumber(street = ''): string | undefined {
  const first = houseNumberIn(street)
  const last = /^(.*\p{L}.*[\s,])(\d+(?:[-/]\d+)?\s?\p{L}?)\s*$/iu.exec(street)
  return first ?? (last && !NO_HOUSE_FOLLOWS.test(last[1]!) ? last[2] : undefined)
}

/** Fails for a place without any geometry: it is nowhere. */
function positionOf({ geometry }: PlaceRecord): {
  lat: number | string
  lng: number | string
} {
  const { access_points, location } = geometry!
  if (access_points?.[0]) return access_points[0].location
  return location ? { lat: location.lat(), lng: location.lng() } : { lat: '', lng: '' }
}

type PlaceAddress = {
  [Field in 'street_address' | 'city' | 'state' | 'street_number' | 'zipcode' | 'place_id']:
    | string
    | null
} & Required<Pick<AddressRecord, 'location'>> & { country_code?: string }

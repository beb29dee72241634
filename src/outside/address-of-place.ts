import type { AddressRecord } from '../client/records/address'

/** A place from the maps service. */
export interface PlaceRecord {
  address_components?: { long_name: string; short_name: string; types: string[] }[]
  geometry?: {
    location?: { lat(): number; lng(): number }
    /** The positions at which drivers can stop. */
    access_points?: { location: { lat: number; lng: number } }[]
  }
  place_id?: string
  formatted_address?: string
  /** A zip code that the shopper typed. The service's own zip code is in `address_components`. */
  zipcode?: string
}

/**
 * The maps service calls a city "locality". If a place has none, a part of the address with one of these
 * types is taken as the city.
 */
const FALLBACK_CITY_TYPES = [
  'sublocality_level_1',
  'administrative_area_level_3',
  'political',
  'sublocality',
]

/**
 * Converts a place to an address for the backend. Fields that the place doesn't have are null. Keep the
 * order of the fields: forms ask for the missing ones in this order.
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
    else if (FALLBACK_CITY_TYPES.includes(kind)) address.city ||= long_name
    else if (kind === 'administrative_area_level_1') address.state = short_name
    else if (kind === 'postal_code') address.zipcode = long_name || place.zipcode || null
    else if (kind === 'country') address.country_code = short_name
  }
  address.location = positionOf(place)
  address.place_id = place.place_id ?? null
  const { street_number, street_address } = address
  if (street_number)
    address.street_address = [street_number, street_address].filter(Boolean).join(' ')
  else address.street_number = leadingHouseNumber(street_address) ?? null
  address.zipcode ||= zipcode ?? null
  return address
}

/** The house number at the start of a street: "12A" in "12A Benefit Street", and none in "5th Avenue". */
export function leadingHouseNumber(street?: string | null): string | undefined {
  return /^\d+(-\d+)?[a-z]?\b/i.exec(street ?? '')?.[0]
}

/** Matches a text that ends with a word like "Highway" or "Apt.": the number after it is no house number. */
const ROAD_OR_UNIT_AT_END_PATTERN =
  /(#|(^|\W)(route|rte|highway|hwy|interstate|(county|state) (road|rd)|us|box|apt|apartment|suite|ste|unit|floor|fl))\W*$/i

/**
 * Finds the house number in a street that a shopper has typed. In many countries it comes last, like "5a"
 * in "Hauptstraße 5a". "Highway 1" and "Benefit Street, Apt. 3" have none.
 */
export function findHouseNumber(street = ''): string | undefined {
  const first = leadingHouseNumber(street)
  const last = /^(.*\p{L}.*[\s,])(\d+(?:[-/]\d+)?\s?\p{L}?)\s*$/iu.exec(street)
  return first ?? (last && !ROAD_OR_UNIT_AT_END_PATTERN.test(last[1]!) ? last[2] : undefined)
}

/** Throws for a place without `geometry`, whose position is unknown. */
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

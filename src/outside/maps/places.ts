import type { LatLng } from '../../bridge/remote-functions'
import { askOutside } from '../ask-outside'
import { type GeocoderResult, loadGoogleMaps, type PlacePrediction } from './google-maps'

export type { PlacePrediction }

/** An address on the map: the service's own record, with its position and line of text at hand. */
export interface GeocodedPlace extends GeocoderResult, LatLng {
  stringAddress: string
}

/** What the shopper has: an address as text, a prediction that was chosen, or a position. */
export type PlaceQuery = { address: string } | { placeId: string } | { location: LatLng }

/** Which places are offered. Without types there are businesses among them. */
export interface PlaceLimits {
  types?: string[]
  /** With two letters. */
  country?: string
}

/** Addresses, streets and towns: what somebody means who looks for stores around a place. */
export const ADDRESSES_ONLY: PlaceLimits = { types: ['geocode'] }

const SILENCE = 'The address search does not answer. Please try again.'

/** What a shopper who has typed this much may mean; nothing, when no place is like it. */
export async function predictPlaces(
  input: string,
  { types, country }: PlaceLimits = {},
): Promise<PlacePrediction[]> {
  if (!input.trim()) return []
  const { places } = await loadGoogleMaps('places')
  return askOutside((resolve, reject) => {
    const request = { input, types, componentRestrictions: country ? { country } : undefined }
    new places.AutocompleteService().getPlacePredictions(request, (predictions, status) => {
      if (status === 'OK' || status === 'ZERO_RESULTS') resolve(predictions ?? [])
      else reject(failure(status))
    })
  }, SILENCE)
}

/** The one place that is meant, with the parts of its address. */
export async function findPlace(whereabouts: PlaceQuery): Promise<GeocodedPlace> {
  const { Geocoder } = await loadGoogleMaps('geocoding')
  return askOutside((resolve, reject) => {
    new Geocoder().geocode(whereabouts, (results, status) => {
      const [place] = results ?? []
      if (status !== 'OK' || !place) return reject(failure(status))
      const { location } = place.geometry
      const position = { lat: location.lat(), lng: location.lng() }
      resolve({ ...place, ...position, stringAddress: place.formatted_address })
    })
  }, SILENCE)
}

const UNKNOWN = ['ZERO_RESULTS', 'NOT_FOUND']

/** Whether the service has answered, and knows no such place; otherwise it did not work. */
export function isUnknownPlace(failure: unknown): boolean {
  return failure instanceof Error && UNKNOWN.includes(String(failure.cause))
}

/** In words for the shopper; the service's own status is the cause. */
function failure(status: string) {
  const words = UNKNOWN.includes(status)
    ? 'We could not find this address.'
    : 'The address search does not work right now. Please try again later.'
  return new Error(words, { cause: status })
}

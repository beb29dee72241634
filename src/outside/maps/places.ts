import type { LatLng } from '../../bridge/remote-functions'
import { askOutsideService } from '../ask-outside-service'
import { type GeocoderResult, loadGoogleMaps, type PlacePrediction } from './google-maps'

export type { PlacePrediction }

/** A place from the maps service, with its position, and its address as a text. */
export interface GeocodedPlace extends GeocoderResult, LatLng {
  stringAddress: string
}

/** Searches a place by its address, its position, or the id of a prediction that the shopper chose. */
export type PlaceQuery = { address: string } | { placeId: string } | { location: LatLng }

/** Which places are suggested while the shopper types. Without `types`, businesses are suggested, too. */
export interface PlaceFilter {
  types?: string[]
  /** The country's code of two letters, like "US". */
  country?: string
}

/** Only addresses, streets and towns: for a search of stores near a place. */
export const ADDRESSES_ONLY: PlaceFilter = { types: ['geocode'] }

const NO_ANSWER_TEXT = 'The address search does not answer. Please try again.'

/** Predicts which places the shopper means while typing. The list is empty if no place is similar. */
export async function predictPlaces(
  input: string,
  { types, country }: PlaceFilter = {},
): Promise<PlacePrediction[]> {
  if (!input.trim()) return []
  const { places } = await loadGoogleMaps('places')
  return askOutsideService((resolve, reject) => {
    const request = { input, types, componentRestrictions: country ? { country } : undefined }
    new places.AutocompleteService().getPlacePredictions(request, (predictions, status) => {
      if (status === 'OK' || status === 'ZERO_RESULTS') resolve(predictions ?? [])
      else reject(errorFor(status))
    })
  }, NO_ANSWER_TEXT)
}

/** Finds a single place, with the parts of its address. */
export async function findPlace(query: PlaceQuery): Promise<GeocodedPlace> {
  const { Geocoder } = await loadGoogleMaps('geocoding')
  return askOutsideService((resolve, reject) => {
    new Geocoder().geocode(query, (results, status) => {
      const [place] = results ?? []
      if (status !== 'OK' || !place) return reject(errorFor(status))
      const { location } = place.geometry
      const position = { lat: location.lat(), lng: location.lng() }
      resolve({ ...place, ...position, stringAddress: place.formatted_address })
    })
  }, NO_ANSWER_TEXT)
}

const UNKNOWN_PLACE_STATUSES = ['ZERO_RESULTS', 'NOT_FOUND']

/** Whether a search failed because the service doesn't know the place, and not because it didn't work. */
export function isUnknownPlace(failure: unknown): boolean {
  return failure instanceof Error && UNKNOWN_PLACE_STATUSES.includes(String(failure.cause))
}

/** Creates an error with a message for the shopper. Its `cause` is the service's status. */
function errorFor(status: string) {
  const message = UNKNOWN_PLACE_STATUSES.includes(status)
    ? 'We could not find this address.'
    : 'The address search does not work right now. Please try again later.'
  return new Error(message, { cause: status })
}

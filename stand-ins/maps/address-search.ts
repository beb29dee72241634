import type {
  AutocompleteService,
  Geocoder,
  GeocoderResult,
} from '../../src/outside/maps/google-maps'
import { outsideFaults } from '../outside-faults'
import { placeAt, placeOfId, placesLike } from './gazetteer'

const MOST_PREDICTIONS = 5

export class StandInAutocomplete implements AutocompleteService {
  async getPlacePredictions(
    ...[{ input }, answer]: Parameters<AutocompleteService['getPlacePredictions']>
  ) {
    const { status, places } = await found(() => placesLike(input))
    const predictions = places.slice(0, MOST_PREDICTIONS).map(place => ({
      description: place.formatted_address,
      place_id: place.place_id,
    }))
    answer(predictions, status)
  }
}

export class StandInGeocoder implements Geocoder {
  async geocode(...[request, answer]: Parameters<Geocoder['geocode']>) {
    const { address, placeId, location } = request
    const { status, places } = await found(() => {
      if (address) return placesLike(address)
      const place = placeId ? placeOfId(placeId) : location && placeAt(location)
      return place ? [place] : []
    })
    answer(places, status)
  }
}

async function found(search: () => GeocoderResult[]) {
  const fault = await outsideFaults.meet('addressSearch')
  if (fault === 'refused') return { status: 'REQUEST_DENIED', places: [] }
  const places = fault === 'no results' ? [] : search()
  return { status: places.length ? 'OK' : 'ZERO_RESULTS', places }
}

/*
 * Answers address suggestions and geocoding from the local gazetteer, through the callback
 * interfaces of the maps service. Both classes hand a search function to `simulateSearch`, which
 * waits for the simulated fault and returns a status with a list of places. The classes then pass
 * both to the caller's `answer`, also when the list is empty.
 */
import type {
  AutocompleteService,
  Geocoder,
  GeocoderResult,
} from '../../src/outside/maps/google-maps'
import { simulatedFaults } from '../simulated-faults'
import { findBusinesses, findNearestHouse, findPlaceById, findPlaces } from './gazetteer'

const MAX_PREDICTIONS = 5

export class StandInAutocomplete implements AutocompleteService {
  async getPlacePredictions(
    ...[request, answer]: Parameters<AutocompleteService['getPlacePredictions']>
  ) {
    const { input, types, componentRestrictions: { country } = {} } = request
    const businesses = types?.includes('geocode') ? [] : findBusinesses(input)
    const { status, places } = await simulateSearch(() =>
      [...businesses.map(({ place }) => place), ...findPlaces(input)].filter(
        place => !country || countryOf(place) === country,
      ),
    )
    const predictions = places.slice(0, MAX_PREDICTIONS).map(place => {
      // This compares by identity, which works because the filter above keeps the same place
      // objects that `findBusinesses` returned.
      const business = businesses.find(business => business.place === place)
      // A business shows its name first and its full address after it. Other places are split at
      // the first comma: `Providence, RI, USA` gives `Providence` and `RI, USA`.
      const [main_text = '', ...rest] = [
        ...(business ? [business.name] : []),
        ...place.formatted_address.split(', '),
      ]
      const secondary_text = rest.join(', ')
      return {
        description: [main_text, secondary_text].filter(Boolean).join(', '),
        place_id: place.place_id,
        structured_formatting: { main_text, secondary_text },
      }
    })
    answer(predictions, status)
  }
}

const countryOf = ({ address_components }: GeocoderResult) =>
  address_components.find(({ types }) => types.includes('country'))?.short_name

export class StandInGeocoder implements Geocoder {
  async geocode(...[request, answer]: Parameters<Geocoder['geocode']>) {
    const { address, placeId, location } = request
    const { status, places } = await simulateSearch(() => {
      // An address takes precedence over an id, and an id over a location.
      if (address) return findPlaces(address)
      const place = placeId ? findPlaceById(placeId) : location && findNearestHouse(location)
      return place ? [place] : []
    })
    answer(places, status)
  }
}

async function simulateSearch(search: () => GeocoderResult[]) {
  const fault = await simulatedFaults.waitAndGetFault('addressSearch')
  if (fault === 'refused') return { status: 'REQUEST_DENIED', places: [] }
  // An empty search and the fault `no results` both end as `ZERO_RESULTS`.
  const places = fault === 'no results' ? [] : search()
  return { status: places.length ? 'OK' : 'ZERO_RESULTS', places }
}

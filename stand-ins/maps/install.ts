import { outsideFaults } from '../outside-faults'
import { StandInAutocomplete, StandInGeocoder } from './address-search'

/** Puts the maps into this window, as their script does. */
export function installMaps(): void {
  if (outsideFaults.of('maps') === 'silent') return
  window.google = {
    ...window.google,
    maps: { Geocoder: StandInGeocoder, places: { AutocompleteService: StandInAutocomplete } },
  }
}

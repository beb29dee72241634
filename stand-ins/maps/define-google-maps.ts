/*
 * Gathers the local map classes under the names that pages expect in `google.maps`, and sets them
 * in `window.google` when `defineGoogleMaps` is called.
 */
import type { GoogleMaps } from '../../src/outside/maps/google-maps'
import { simulatedFaults } from '../simulated-faults'
import { StandInAutocomplete, StandInGeocoder } from './address-search'
import { StandInMap } from './map'
import { Size, StandInInfoWindow, StandInMarker, StandInOverlay, StandInPolygon } from './overlays'
import { Bounds, Position } from './positions'

const maps = {
  Geocoder: StandInGeocoder,
  places: { AutocompleteService: StandInAutocomplete },
  Map: StandInMap,
  Marker: StandInMarker,
  InfoWindow: StandInInfoWindow,
  Polygon: StandInPolygon,
  OverlayView: StandInOverlay,
  LatLng: Position,
  LatLngBounds: Bounds,
  Size,
  Point: class {
    constructor(
      readonly x: number,
      readonly y: number,
    ) {}
  },
}

/** Defines `google.maps` in this window, as the script of the maps service does. */
export function defineGoogleMaps(): void {
  // Under this fault `window.google` stays untouched.
  if (simulatedFaults.get('maps') === 'silent') return
  // The spread keeps the other members of `window.google`; only `maps` is replaced.
  window.google = { ...window.google, maps: maps as unknown as GoogleMaps }
}

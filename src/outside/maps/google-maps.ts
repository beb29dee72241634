import type { LatLng } from '../../bridge/remote-functions'
import { settings } from '../../tools/settings'
import { withAnswerTimeout } from '../ask-outside-service'
import { loadOutsideScript } from '../load-outside-script'

/** The part of the maps service that we use. */
export interface GoogleMaps {
  /** Loads a further library: the merchant's page may have loaded the service with fewer than we need. */
  importLibrary?(name: Library): Promise<unknown>
  Geocoder: new () => Geocoder
  places: { AutocompleteService: new () => AutocompleteService }
  Map: new (element: HTMLElement, options: object) => GoogleMap
  Marker: new (options: object) => GoogleMarker
  InfoWindow: new (options: { content: HTMLElement }) => InfoWindow
  Polygon: new (options: object) => MapItem
  OverlayView: new () => OverlayView
  LatLng: new (lat: number, lng: number) => GooglePosition
  LatLngBounds: new () => Bounds & { extend(position: LatLng): unknown }
  Size: new (width: number, height: number) => object
  Point: new (x: number, y: number) => object
}

type Library = 'maps' | 'marker' | 'places' | 'geocoding'

interface Listenable {
  addListener(event: string, listener: () => void): { remove(): void }
}

interface MapItem {
  setMap(map: GoogleMap | null): void
}

export interface GoogleMap extends Listenable {
  getDiv(): HTMLElement
  getCenter(): GooglePosition | undefined
  getZoom(): number | undefined
  /** Undefined as long as the map has no size. */
  getBounds(): Bounds | undefined
  setZoom(zoom: number): void
  panTo(position: LatLng): void
  setCenter(position: LatLng): void
  panBy(x: number, y: number): void
  fitBounds(bounds: Bounds, padding?: CoveredSpace): void
}

/** How many pixels other elements cover at each edge of the map. */
export interface CoveredSpace {
  top?: number
  right?: number
  bottom?: number
  left?: number
}

export interface GoogleMarker extends Listenable, MapItem {
  setOptions(options: object): void
}

interface InfoWindow {
  open(map: GoogleMap, marker: GoogleMarker): void
  close(): void
}

/** An element of ours on the map. The service calls the first three functions, which we have to set. */
interface OverlayView extends MapItem {
  onAdd(): void
  draw(): void
  onRemove(): void
  /** The map's layers. `floatPane` is above all markers. */
  getPanes(): { floatPane: HTMLElement }
  getProjection(): { fromLatLngToDivPixel(position: GooglePosition): { x: number; y: number } }
}

export interface Geocoder {
  geocode(
    request: { address?: string; placeId?: string; location?: LatLng },
    answer: (results: GeocoderResult[] | null, status: string) => void,
  ): void
}

export interface AutocompleteService {
  getPlacePredictions(
    request: { input: string; types?: string[]; componentRestrictions?: { country: string } },
    answer: (predictions: PlacePrediction[] | null, status: string) => void,
  ): void
}

export interface PlacePrediction {
  /** The address on one line. */
  description: string
  place_id: string
  /** The address in two parts. The first is the street with the house, or the name of a business. */
  structured_formatting: { main_text: string; secondary_text?: string }
}

/** A position from the maps service. As a parameter, the service also accepts a plain `LatLng`. */
export interface GooglePosition {
  lat(): number
  lng(): number
}

export interface Bounds {
  getNorthEast(): GooglePosition
}

export interface GeocoderResult {
  place_id: string
  formatted_address: string
  address_components: { long_name: string; short_name: string; types: string[] }[]
  geometry: {
    location: GooglePosition
    viewport: Bounds
    /** The borders of larger places, like towns. */
    bounds?: Bounds
    /** The positions at which drivers can stop. */
    access_points?: { location: LatLng }[]
  }
}

declare global {
  interface Window {
    google?: { maps?: GoogleMaps }
    pellmoraWidgetInitMap?: () => void
  }
}

const UNREACHABLE_TEXT = 'The maps cannot be reached. Please check your connection and try again.'

/**
 * Loads the maps service with one of its libraries. If the merchant's page has the service already, only the
 * library is loaded.
 */
export async function loadGoogleMaps(library: Library): Promise<GoogleMaps> {
  // The maps service calls this function when it has loaded, so the function has to exist. It does nothing,
  // because `loadOutsideScript` itself notices when the service is ready.
  window.pellmoraWidgetInitMap ??= () => {}
  await loadOutsideScript({
    id: 'pellmora-maps',
    address: scriptAddress(),
    isLoaded: () => Boolean(mapsService()?.Geocoder || mapsService()?.importLibrary),
    errorText: UNREACHABLE_TEXT,
  })
  const imported = Promise.resolve(mapsService()?.importLibrary?.(library))
  await withAnswerTimeout(imported, UNREACHABLE_TEXT)
  return mapsService() as GoogleMaps
}

const mapsService = () => window.google?.maps

function scriptAddress() {
  const address = new URL(settings.mapsScript)
  address.searchParams.set('key', settings.mapsKey)
  address.searchParams.set('v', 'quarterly')
  address.searchParams.set('libraries', 'places')
  address.searchParams.set('callback', 'pellmoraWidgetInitMap')
  return address.href
}

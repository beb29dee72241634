import type { LatLng } from '../../bridge/remote-functions'
import { settings } from '../../tools/settings'
import { failIfSilent } from '../ask-outside'
import { loadOutsideScript } from '../load-outside-script'

/** The maps service, as far as we use it. */
export interface GoogleMaps {
  /** Brings in what the page that loaded the maps did not ask for. */
  importLibrary?(name: Library): Promise<unknown>
  Geocoder: new () => Geocoder
  places: { AutocompleteService: new () => AutocompleteService }
  Map: new (element: HTMLElement, options: object) => GoogleMap
  Marker: new (options: object) => GoogleMarker
  InfoWindow: new (options: { content: HTMLElement }) => InfoWindow
  Polygon: new (options: object) => OnMap
  OverlayView: new () => OverlayView
  LatLng: new (lat: number, lng: number) => Position
  LatLngBounds: new () => Bounds & { extend(position: LatLng): unknown }
  Size: new (width: number, height: number) => object
  Point: new (x: number, y: number) => object
}

type Library = 'maps' | 'marker' | 'places' | 'geocoding'

interface Listenable {
  addListener(event: string, listener: () => void): { remove(): void }
}

interface OnMap {
  setMap(map: GoogleMap | null): void
}

export interface GoogleMap extends Listenable {
  getDiv(): HTMLElement
  getCenter(): Position | undefined
  getZoom(): number | undefined
  /** None before the map has a size. */
  getBounds(): Bounds | undefined
  setZoom(zoom: number): void
  panTo(position: LatLng): void
  setCenter(position: LatLng): void
  panBy(x: number, y: number): void
  fitBounds(bounds: Bounds, padding?: Padding): void
}

/** Room that the map keeps free at its edges, in pixels. */
export interface Padding {
  top?: number
  right?: number
  bottom?: number
  left?: number
}

export interface GoogleMarker extends Listenable, OnMap {
  setOptions(options: object): void
}

interface InfoWindow {
  open(map: GoogleMap, marker: GoogleMarker): void
  close(): void
}

/** Anything of ours on the map: the service calls the functions that we put on it. */
interface OverlayView extends OnMap {
  onAdd(): void
  draw(): void
  onRemove(): void
  getPanes(): { floatPane: HTMLElement }
  getProjection(): { fromLatLngToDivPixel(position: Position): { x: number; y: number } }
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
  /** The same in two: street and house, or a business, and where that is. */
  structured_formatting: { main_text: string; secondary_text?: string }
}

/** Positions of the service answer with their coordinates; it takes plain ones everywhere. */
export interface Position {
  lat(): number
  lng(): number
}

export interface Bounds {
  getNorthEast(): Position
}

export interface GeocoderResult {
  place_id: string
  formatted_address: string
  address_components: { long_name: string; short_name: string; types: string[] }[]
  geometry: {
    location: Position
    viewport: Bounds
    /** Only larger places have them. */
    bounds?: Bounds
    /** The doors of a building. */
    access_points?: { location: LatLng }[]
  }
}

declare global {
  interface Window {
    google?: { maps?: GoogleMaps }
    pellmoraWidgetInitMap?: () => void
  }
}

const UNREACHABLE = 'The maps cannot be reached. Please check your connection and try again.'

/** The maps service with one of its libraries, in any window. */
export async function loadGoogleMaps(library: Library): Promise<GoogleMaps> {
  // The service wants a function to call when it is there.
  window.pellmoraWidgetInitMap ??= () => {}
  await loadOutsideScript({
    id: 'pellmora-maps',
    address: scriptAddress(),
    isLoaded: () => Boolean(maps()?.Geocoder || maps()?.importLibrary),
    failure: UNREACHABLE,
  })
  const brought = Promise.resolve(maps()?.importLibrary?.(library))
  await failIfSilent(brought, UNREACHABLE)
  return maps() as GoogleMaps
}

const maps = () => window.google?.maps

function scriptAddress() {
  const address = new URL(settings.mapsScript)
  address.searchParams.set('key', settings.mapsKey)
  address.searchParams.set('v', 'quarterly')
  address.searchParams.set('libraries', 'places')
  address.searchParams.set('callback', 'pellmoraWidgetInitMap')
  return address.href
}

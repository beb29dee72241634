import type { LatLng } from '../../bridge/remote-functions'
import { withRedraw } from '../with-redraw'
import { metresBetween } from './distance'
import { type CoveredSpace, type GoogleMap, type GoogleMaps, loadGoogleMaps } from './google-maps'
import { MapMarker, type MarkerOptions } from './map-marker'
import type { GeocodedPlace } from './places'

export interface MapOptions {
  center: LatLng
  zoom: number
  /**
   * On a "greedy" map one finger moves the map, and can't scroll the page there. On a "cooperative" one it
   * scrolls the page, and two fingers move the map. With "auto", the maps service chooses one of them.
   */
  gestureHandling?: 'greedy' | 'cooperative' | 'auto'
  scrollwheel?: boolean
  zoomControl?: boolean
  scaleControl?: boolean
  /** The map's colours, and what it doesn't show, like bus lines, in the maps service's own format. */
  styles?: MapStyle[]
}

export interface MapStyle {
  featureType?: string
  elementType: string
  stylers: Record<string, string | number>[]
}

/** The area that a map shows. `lat` and `lng` are its centre. */
export interface MapArea extends LatLng {
  zoom: number
  /** The distance from the centre to a corner, in metres. */
  radius: number
}

/**
 * Calculates the area that a map in this element will show. So a search for stores there can start before
 * the maps service has loaded.
 */
export function mapAreaOf(center: LatLng, zoom: number, { clientWidth, clientHeight }: Element) {
  const metresPerPixel = (156_543 * Math.cos((center.lat * Math.PI) / 180)) / 2 ** zoom
  const radius = (Math.hypot(clientWidth, clientHeight) / 2) * metresPerPixel
  return { ...center, zoom, radius } satisfies MapArea
}

/** Starts to load the maps service, for a map that the shopper will probably open. */
export const preloadMaps = () => void loadGoogleMaps('marker').catch(() => {})

/** Opens a map in an element. It only has the controls that `options` name. */
export async function openMap(element: HTMLElement, options: MapOptions): Promise<MapView> {
  await loadGoogleMaps('marker')
  const maps = await loadGoogleMaps('maps')
  const map = new maps.Map(element, { ...options, disableDefaultUI: true })
  return new MapView(map, options.center)
}

/** Creates the `MapView` for a map that is already on a merchant's page. */
export async function mapViewOf(map: GoogleMap): Promise<MapView> {
  await loadGoogleMaps('marker')
  return new MapView(map)
}

/** A map on the page, with the functions that our screens need. */
export class MapView {
  constructor(
    readonly map: GoogleMap,
    private readonly startPosition?: LatLng,
  ) {}

  /** Whether the map has been moved away from the position at which it was opened. */
  get hasMoved(): boolean {
    const center = this.map.getCenter()
    if (!center || !this.startPosition) return false
    return metresBetween(this.startPosition, { lat: center.lat(), lng: center.lng() }) > 1
  }

  /** Undefined as long as the map has no size. */
  get area(): MapArea | undefined {
    const center = this.map.getCenter()
    const corner = this.map.getBounds()?.getNorthEast()
    if (!center || !corner) return undefined
    const position = { lat: center.lat(), lng: center.lng() }
    const radius = metresBetween(position, { lat: corner.lat(), lng: corner.lng() })
    return { ...position, zoom: this.map.getZoom() ?? 0, radius }
  }

  /** Moves the map's centre to a position, smoothly if the position is near. */
  panTo(position: LatLng, zoom?: number) {
    if (zoom !== undefined) this.map.setZoom(zoom)
    this.map.panTo(position)
  }

  /**
   * Moves the map's centre to a position at once. If other elements cover the map's edges, pass the covered
   * pixels: the position is then in the middle of the visible part.
   */
  jumpTo(position: LatLng, zoom: number, { left = 0, right = 0, top = 0, bottom = 0 } = {}) {
    this.map.setZoom(zoom)
    this.map.setCenter(position)
    if (left !== right || top !== bottom) this.map.panBy((right - left) / 2, (bottom - top) / 2)
  }

  /** Zooms so that all positions are visible. */
  fit(positions: readonly LatLng[], covered?: CoveredSpace) {
    if (!positions.length) return
    const bounds = new (mapsService().LatLngBounds)()
    for (const position of positions) bounds.extend(position)
    this.map.fitBounds(bounds, covered)
  }

  /** Zooms to a place: to the whole of a town, or to a house with its street. */
  fitPlace({ geometry }: GeocodedPlace, covered?: CoveredSpace) {
    this.map.fitBounds(geometry.bounds ?? geometry.viewport, covered)
  }

  onClick(listener: () => void) {
    this.map.addListener('click', withRedraw(listener))
  }

  /** Calls back each time that the map has stopped moving or zooming. */
  onMoveEnd(listener: () => void) {
    this.map.addListener('idle', withRedraw(listener))
  }

  addMarker(look: MarkerOptions): MapMarker {
    return new MapMarker(mapsService(), this.map, look)
  }

  /** Colours an area. Returns a function that removes it. */
  addPolygon(paths: LatLng[], look: PolygonOptions): () => void {
    const polygon = new (mapsService().Polygon)({ paths, ...look, clickable: false })
    polygon.setMap(this.map)
    return () => polygon.setMap(null)
  }

  /** Places an element at a position of the map. Returns a function that removes it. */
  addLabel(position: LatLng, element: HTMLElement): () => void {
    const { OverlayView, LatLng } = mapsService()
    const place = new LatLng(position.lat, position.lng)
    const overlay = Object.assign(new OverlayView(), {
      onAdd: () => void overlay.getPanes().floatPane.append(element),
      draw() {
        const { x, y } = overlay.getProjection().fromLatLngToDivPixel(place)
        Object.assign(element.style, { position: 'absolute', left: `${x}px`, top: `${y}px` })
      },
      onRemove: () => element.remove(),
    })
    overlay.setMap(this.map)
    return () => overlay.setMap(null)
  }
}

export interface PolygonOptions {
  strokeColor: string
  strokeOpacity: number
  strokeWeight?: number
  fillColor: string
  fillOpacity: number
}

/** The maps service, which has certainly loaded if there is a map. */
const mapsService = () => window.google?.maps as GoogleMaps

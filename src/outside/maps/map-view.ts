import type { LatLng } from '../../bridge/remote-functions'
import { withRedraw } from '../with-redraw'
import { metresBetween } from './distance'
import { type GoogleMap, type GoogleMaps, loadGoogleMaps, type Padding } from './google-maps'
import { MapMarker, type MarkerLook } from './map-marker'
import type { GeocodedPlace } from './places'

export interface MapOptions {
  center: LatLng
  zoom: number
  /** Greedy maps move under one finger, which a page around them then cannot scroll with. */
  gestureHandling?: 'greedy' | 'auto'
  scrollwheel?: boolean
  zoomControl?: boolean
  scaleControl?: boolean
  /** Colours and what is left out, in the service's own form. */
  styles?: MapStyle[]
}

export interface MapStyle {
  featureType?: string
  elementType: string
  stylers: Record<string, string | number>[]
}

/** The part of the world that a map shows. */
export interface MapArea extends LatLng {
  zoom: number
  /** From the centre to the corner, in metres. */
  radius: number
}

/**
 * The part that a map of this size will show: whoever looks for something there need not wait for the
 * service.
 */
export function mapAreaOf(center: LatLng, zoom: number, { clientWidth, clientHeight }: Element) {
  const metresPerPixel = (156_543 * Math.cos((center.lat * Math.PI) / 180)) / 2 ** zoom
  const radius = (Math.hypot(clientWidth, clientHeight) / 2) * metresPerPixel
  return { ...center, zoom, radius } satisfies MapArea
}

/** Whoever is about to open a map has its service come meanwhile. */
export const preloadMaps = () => void loadGoogleMaps('marker').catch(() => {})

/** A new map in an element. Only the controls that are asked for are on it. */
export async function openMap(element: HTMLElement, options: MapOptions): Promise<MapView> {
  await loadGoogleMaps('marker')
  const maps = await loadGoogleMaps('maps')
  const map = new maps.Map(element, { ...options, disableDefaultUI: true })
  return new MapView(map, options.center)
}

/** A map that a merchant's page has made. It may load its maps piece by piece. */
export async function mapViewOf(map: GoogleMap): Promise<MapView> {
  await loadGoogleMaps('marker')
  return new MapView(map)
}

/** A map that one can pan. */
export class MapView {
  constructor(
    readonly map: GoogleMap,
    private readonly start?: LatLng,
  ) {}

  /** Whether it shows another place than the one at which it was opened. */
  get hasMoved(): boolean {
    const center = this.map.getCenter()
    if (!center || !this.start) return false
    return metresBetween(this.start, { lat: center.lat(), lng: center.lng() }) > 1
  }

  /** None before the map has a size. */
  get area(): MapArea | undefined {
    const center = this.map.getCenter()
    const corner = this.map.getBounds()?.getNorthEast()
    if (!center || !corner) return undefined
    const position = { lat: center.lat(), lng: center.lng() }
    const radius = metresBetween(position, { lat: corner.lat(), lng: corner.lng() })
    return { ...position, zoom: this.map.getZoom() ?? 0, radius }
  }

  lookAt(position: LatLng, zoom?: number) {
    if (zoom !== undefined) this.map.setZoom(zoom)
    this.map.panTo(position)
  }

  /** Jumps there. What covers the map's edges does not cover the position. */
  center(position: LatLng, zoom: number, { left = 0, right = 0, top = 0, bottom = 0 } = {}) {
    this.map.setZoom(zoom)
    this.map.setCenter(position)
    if (left !== right || top !== bottom) this.map.panBy((right - left) / 2, (bottom - top) / 2)
  }

  /** Shows all these positions at once, beside what covers the map's edges. */
  fit(positions: readonly LatLng[], covered?: Padding) {
    if (!positions.length) return
    const bounds = new (maps().LatLngBounds)()
    for (const position of positions) bounds.extend(position)
    this.map.fitBounds(bounds, covered)
  }

  /** Shows a town whole, a house with its street. */
  fitPlace({ geometry }: GeocodedPlace, covered?: Padding) {
    this.map.fitBounds(geometry.bounds ?? geometry.viewport, covered)
  }

  onClick(listener: () => void) {
    this.map.addListener('click', withRedraw(listener))
  }

  /** Whenever it has come to a halt. */
  onRest(listener: () => void) {
    this.map.addListener('idle', withRedraw(listener))
  }

  addMarker(look: MarkerLook): MapMarker {
    return new MapMarker(maps(), this.map, look)
  }

  /** Colours an area; returns what takes it off again. */
  addPolygon(paths: LatLng[], look: PolygonLook): () => void {
    const polygon = new (maps().Polygon)({ paths, ...look, clickable: false })
    polygon.setMap(this.map)
    return () => polygon.setMap(null)
  }

  /** Keeps an element at a position; returns what takes it off again. */
  addLabel(position: LatLng, element: HTMLElement): () => void {
    const { OverlayView, LatLng } = maps()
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

export interface PolygonLook {
  strokeColor: string
  strokeOpacity: number
  strokeWeight?: number
  fillColor: string
  fillOpacity: number
}

/** Whoever has a map has its service. */
const maps = () => window.google?.maps as GoogleMaps

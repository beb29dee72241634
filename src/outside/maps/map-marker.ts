import type { LatLng } from '../../bridge/remote-functions'
import { withRedraw } from '../with-redraw'
import type { GoogleMap, GoogleMaps, GoogleMarker } from './google-maps'

export interface MarkerOptions {
  position: LatLng
  /** The marker's name. Screen readers read it out, and it shows when the mouse rests on the marker. */
  title?: string
  icon?: MarkerIcon
  /** Markers with a higher number cover those with a lower one. */
  zIndex?: number
  /** Whether the marker falls onto the map when it is added. */
  hasDropAnimation?: boolean
}

/**
 * The URL of a picture, a picture with its size, a pin, or a circle. The lower edge of a picture is at the
 * marker's position, unless it is `centered`. Without an icon, the maps service draws its own pin.
 */
export type MarkerIcon =
  | string
  | { url: string; size: number; centered?: boolean }
  /** Our own pin, in this colour. */
  | { pin: string }
  | {
      /** The radius, in pixels. */
      circle: number
      fillColor: string
      fillOpacity: number
      strokeColor: string
      strokeOpacity: number
      strokeWeight: number
    }

// The maps service's own numbers for an animation and a shape.
const DROP_ANIMATION = 2
const CIRCLE_SHAPE = 0

export class MapMarker {
  /** The maps service's marker, which merchants' scripts can also use. */
  readonly marker: GoogleMarker
  /** The speech bubble above the marker, once it has been opened. */
  infoWindow?: InstanceType<GoogleMaps['InfoWindow']>

  constructor(
    private readonly mapsService: GoogleMaps,
    private readonly map: GoogleMap,
    { hasDropAnimation, icon, ...look }: MarkerOptions,
  ) {
    const animation = hasDropAnimation ? DROP_ANIMATION : undefined
    this.marker = new mapsService.Marker({ ...look, animation, icon: this.iconFor(icon) })
    this.marker.setMap(map)
  }

  change({ icon, ...look }: Partial<Omit<MarkerOptions, 'hasDropAnimation'>>) {
    this.marker.setOptions(icon ? { ...look, icon: this.iconFor(icon) } : look)
  }

  onClick(listener: () => void) {
    this.marker.addListener('click', withRedraw(listener))
  }

  onDoubleClick(listener: () => void) {
    this.marker.addListener('dblclick', withRedraw(listener))
  }

  showInfo(content: HTMLElement) {
    this.hideInfo()
    this.infoWindow = new this.mapsService.InfoWindow({ content })
    this.infoWindow.open(this.map, this.marker)
  }

  hideInfo() {
    this.infoWindow?.close()
  }

  remove() {
    this.hideInfo()
    this.marker.setMap(null)
  }

  private iconFor(icon?: MarkerIcon) {
    if (typeof icon !== 'object') return icon
    if ('circle' in icon) {
      const { circle, ...look } = icon
      return { ...look, path: CIRCLE_SHAPE, scale: circle }
    }
    const { url, size, centered } = 'pin' in icon ? createPinIcon(icon.pin) : icon
    const anchor = centered ? new this.mapsService.Point(size / 2, size / 2) : undefined
    return { url, anchor, scaledSize: new this.mapsService.Size(size, size) }
  }
}

function createPinIcon(color: string) {
  const drawing = `<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 24 24'><path fill='${color}' d='M12 24c6-7 9-11 9-15a9 9 0 0 0-18 0c0 4 3 8 9 15'/><circle cx='12' cy='9' r='3.5' fill='white'/></svg>`
  return { url: `data:image/svg+xml,${encodeURIComponent(drawing)}`, size: 32, centered: false }
}

import type { LatLng } from '../../bridge/remote-functions'
import { geolocation } from '../../outside/maps/geolocation-service'
import { service } from '../../tools/service'
import { settings } from '../../tools/settings'
import { withTimeout } from '../../tools/with-timeout'

/**
 * Where the shopper has looked for stores last: the page's next map begins there. A map that shows all
 * stores by itself may stand in the sea between them, so that only her own moves count.
 */
class MapLocationService {
  private center?: LatLng
  private callback?: () => void

  getCenter(): LatLng | undefined {
    return this.center
  }

  /** The same for a request: an empty record before any map has been moved. */
  latlng(): Partial<LatLng> {
    const { center } = this
    return center ? { lat: center.lat, lng: center.lng } : {}
  }

  updateCenter(center?: LatLng) {
    this.center = center
    this.callback?.()
  }

  /** The newest map alone hears of changes, and at once of the place where it can begin. */
  onCenterChange(callback: () => void) {
    this.callback = callback
    if (this.center) callback()
  }
}

export const mapLocation = service(() => new MapLocationService())

/** For the backend to say where her network is, in ms. */
const PATIENCE = 3000

/** Near enough to begin with. */
export async function approximateLocation(): Promise<LatLng> {
  const { lat, lng } = (await withTimeout(PATIENCE, geolocation().getGeoIPLocation())) ?? {}
  return lat === undefined || lng === undefined ? settings.defaultLocation : { lat, lng }
}

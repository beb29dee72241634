import type { LatLng } from '../../bridge/remote-functions'
import { onPossibleSignOut } from '../../models/on-possible-sign-out'
import { geolocation } from '../../outside/maps/geolocation-service'
import { lazyService } from '../../tools/lazy-service'
import { settings } from '../../tools/settings'
import { waitAtMost } from '../../tools/wait-at-most'

/**
 * Remembers where stores were last searched, or where the shopper has moved the map since, so that the page's
 * next map begins there. Moves by the app don't count: the middle between all stores may be in the sea.
 */
class MapLocationService {
  private center?: LatLng
  private listener?: () => void

  getCenter(): LatLng | undefined {
    return this.center
  }

  /** Like `getCenter()`, but an empty record if there is no center. */
  latlng(): Partial<LatLng> {
    const { center } = this
    return center ? { lat: center.lat, lng: center.lng } : {}
  }

  updateCenter(center?: LatLng) {
    this.center = center
    this.listener?.()
  }

  /** Calls `listener` on each change, and at once if there is a center. Replaces the last listener. */
  onCenterChange(listener: () => void) {
    this.listener = listener
    if (this.center) listener()
  }
}

export const mapLocation = lazyService(() => {
  const service = new MapLocationService()
  // The shopper may have searched near their home.
  onPossibleSignOut(() => service.updateCenter())
  return service
})

const LOCATION_TIMEOUT_MS = 3000

/** The shopper's approximate position by their IP address, or the default location. */
export async function approximateLocation(): Promise<LatLng> {
  const { lat, lng } =
    (await waitAtMost(LOCATION_TIMEOUT_MS, geolocation().getGeoIPLocation())) ?? {}
  return lat === undefined || lng === undefined ? settings.defaultLocation : { lat, lng }
}

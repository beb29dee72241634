import type { LatLng } from '../../bridge/remote-functions'
import { geolocation } from '../../outside/maps/geolocation-service'
import type { MapArea } from '../../outside/maps/map-view'
import { service } from '../../tools/service'
import { settings } from '../../tools/settings'
import { within } from '../../tools/within'

/** Where the page's last map of stores stood: the next one begins there. */
class MapLocationService {
  private center?: MapArea

  getCenter(): MapArea | undefined {
    return this.center
  }

  updateCenter(center?: MapArea) {
    this.center = center
  }
}

export const mapLocation = service(() => new MapLocationService())

/** For the backend to say where her network is, in ms. */
const PATIENCE = 3000

/** Near enough to begin with. */
export async function whereSheIs(): Promise<LatLng> {
  const { lat, lng } = (await within(PATIENCE, geolocation().getGeoIPLocation())) ?? {}
  return lat === undefined || lng === undefined ? settings.defaultLocation : { lat, lng }
}

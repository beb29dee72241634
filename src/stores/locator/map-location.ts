import type { LatLng } from '../../bridge/remote-functions'
import { geolocation } from '../../outside/maps/geolocation-service'
import { service } from '../../tools/service'
import { settings } from '../../tools/settings'
import { within } from '../../tools/within'

/**
 * Where the shopper has looked for stores last: the page's next map begins there. A map that shows all
 * stores by itself may stand in the sea between them, so that only her own moves count.
 */
class MapLocationService {
  private center?: LatLng

  getCenter(): LatLng | undefined {
    return this.center
  }

  updateCenter(center?: LatLng) {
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

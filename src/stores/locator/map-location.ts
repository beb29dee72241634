import type { MapArea } from '../../outside/maps/map-view'
import { service } from '../../tools/service'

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

import { metresBetween } from '../../outside/maps/distance'
import type { MapArea } from '../../outside/maps/map-view'

/** After a shorter move, the stores stay the same. */
const MIN_MOVE_METRES = 100

/**
 * Decides after which moves of a map its stores have to be loaded again: mostly moves by the shopper. The app
 * itself moves the map to show the loaded stores. If such a move loaded stores again, the map would never stop.
 */
export class MapMoveTracker {
  isMovedByShopper = false
  /** The area whose stores are loaded or loading. */
  private loadedArea?: MapArea
  /** Whether the app is moving the map to `loadedArea`. */
  private isMovingToLoadedArea = false

  /** Listens for touches, wheel and keys on the map, by which the shopper moves it. */
  watch(element: Element) {
    for (const type of ['pointerdown', 'wheel', 'keydown'])
      element.addEventListener(type, () => this.markMovedByShopper(), {
        capture: true,
        passive: true,
      })
  }

  /** Has to be called when the shopper begins to move the map. */
  markMovedByShopper() {
    this.isMovedByShopper = true
  }

  /** Has to be called before the app moves the map. */
  markMovedByApp() {
    this.isMovedByShopper = false
  }

  /** Has to be called before the app moves the map to an area whose stores are already loading. */
  announceMoveTo(area: MapArea) {
    this.markMovedByApp()
    this.loadedArea = area
    this.isMovingToLoadedArea = true
  }

  /** Has to be called when the map has stopped, with the area that it shows now. */
  recordMapStop(area: MapArea): { mustLoadStores: boolean } {
    const { loadedArea, isMovedByShopper, isMovingToLoadedArea } = this
    this.isMovingToLoadedArea = false
    const isElsewhere =
      area.zoom !== loadedArea?.zoom || metresBetween(loadedArea, area) >= MIN_MOVE_METRES
    // The app may have zoomed out further than `loadedArea`, to show a whole town. Then the stores at the
    // edges are missing, although the shopper hasn't moved the map.
    const isWider = isMovingToLoadedArea && area.zoom < loadedArea!.zoom
    const mustLoadStores = isWider || (isMovedByShopper && isElsewhere)
    if (isMovingToLoadedArea || mustLoadStores) this.loadedArea = area
    return { mustLoadStores }
  }
}

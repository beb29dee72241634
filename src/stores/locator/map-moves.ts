import { metresBetween } from '../../outside/maps/distance'
import type { MapArea } from '../../outside/maps/map-view'

/** In metres: after a shorter move, the stores stay the same. */
const MIN_DISTANCE = 100

/**
 * Decides after which moves of a map its stores have to be loaded again: only after moves of the shopper.
 * The app itself moves the map to show the loaded stores, and would otherwise load them again and again.
 */
export class MapMoves {
  /** Whether the shopper made the last move, not the app. */
  isByShopper = false
  /** The area whose stores are loaded or loading. */
  private loadedArea?: MapArea
  /** Whether the app is moving the map to `loadedArea`. */
  private isMovingThere = false

  /** Listens for touches, wheel and keys on the map, by which the shopper moves it. */
  watch(element: Element) {
    for (const type of ['pointerdown', 'wheel', 'keydown'])
      element.addEventListener(type, () => this.markMovedByShopper(), {
        capture: true,
        passive: true,
      })
  }

  /** From now on the map moves by the shopper. */
  markMovedByShopper() {
    this.isByShopper = true
  }

  /** From now on the map moves by the app, until the shopper touches it. */
  markMovedByApp() {
    this.isByShopper = false
  }

  /** The app is about to move the map to this area, more or less, and already loads the stores there. */
  expectArea(area: MapArea) {
    this.markMovedByApp()
    this.loadedArea = area
    this.isMovingThere = true
  }

  /** Has to be called when the map rests. Returns whether the stores of this area have to be loaded. */
  settleAt(area: MapArea): boolean {
    const { loadedArea, isByShopper, isMovingThere } = this
    this.isMovingThere = false
    const isElsewhere =
      area.zoom !== loadedArea?.zoom || metresBetween(loadedArea, area) >= MIN_DISTANCE
    // To show a whole town, the map zooms out beyond the area for which stores were loaded.
    const isWider = isMovingThere && area.zoom < loadedArea!.zoom
    const mustLoad = isWider || (isByShopper && isElsewhere)
    if (isMovingThere || mustLoad) this.loadedArea = area
    return mustLoad
  }
}

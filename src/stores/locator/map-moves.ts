import { metresBetween } from '../../outside/maps/distance'
import type { MapArea } from '../../outside/maps/map-view'

/** Nobody looks for other stores around the corner. */
const A_FEW_STEPS = 100

/**
 * Which moves of a map lead to other stores: only those of the shopper. Where the map goes by itself,
 * to show the stores that were found, it would otherwise ask again and again.
 */
export class MapMoves {
  /** Who has moved the map last. */
  isByShopper = false
  /** Whose stores are known, or on their way. */
  private known?: MapArea
  private isOnItsWay = false

  /** Hears when the shopper takes hold of the map in this element. */
  watch(element: Element) {
    for (const touch of ['pointerdown', 'wheel', 'keydown'])
      element.addEventListener(touch, () => this.markMovedByShopper(), {
        capture: true,
        passive: true,
      })
  }

  /** The shopper has taken hold of the map. */
  markMovedByShopper() {
    this.isByShopper = true
  }

  /** The map goes by itself, until she takes hold of it. */
  markMovedByApp() {
    this.isByShopper = false
  }

  /** The map goes, about, to an area whose stores have been asked for. */
  expectArea(area: MapArea) {
    this.markMovedByApp()
    this.known = area
    this.isOnItsWay = true
  }

  /** The map rests at an area. Whether its stores have to be asked for. */
  settleAt(area: MapArea): boolean {
    const { known, isByShopper, isOnItsWay } = this
    this.isOnItsWay = false
    const isElsewhere = area.zoom !== known?.zoom || metresBetween(known, area) >= A_FEW_STEPS
    // A town that she has chosen takes more room than a house.
    const isWider = isOnItsWay && area.zoom < known!.zoom
    const hasOthers = isWider || (isByShopper && isElsewhere)
    if (isOnItsWay || hasOthers) this.known = area
    return hasOthers
  }
}

import { color_scheme } from '../../bridge/colors/color-scheme'
import type { LatLng } from '../../bridge/remote-functions'
import type { Padding } from '../../outside/maps/google-maps'
import type { MapMarker } from '../../outside/maps/map-marker'
import { type MapArea, type MapView, openMap } from '../../outside/maps/map-view'
import { sameId } from '../../tools/same-id'
import { availableProducts, nextOpeningText } from '../merchant-status'
import { hoursOf } from '../store-hours'
import type { ListedStore } from '../stores-list'
import { LOCATOR_MAP_STYLES } from './locator-map-styles'
import { type PinTemplates, pinIcon } from './store-pins'

interface PinnedStores {
  stores: readonly ListedStore[]
  /** Where the shopper looks. */
  selected?: ListedStore
  /** Whether any of them can be chosen, whatever it has. */
  isChoice: boolean
  /** Tells below the pins how much the stores have. */
  hasNotes: boolean
  templates?: PinTemplates
}

interface Pin {
  marker: MapMarker
  look: string
  /** Takes the note off the map. */
  removeNote?: () => void
}

interface PinTaps {
  onTap(store: ListedStore): void
  onDoubleTap(store: ListedStore): void
}

/** A single store shows with the streets around it: fitted, a map would come as close as it can. */
const ALONE = 15

/** Stores on a map. One without a place is on no map. */
export class StoreMap {
  private readonly pins = new Map<string, Pin>()

  private constructor(
    readonly view: MapView,
    private readonly taps: PinTaps,
  ) {}

  static async open(
    element: HTMLElement,
    { lat, lng, zoom }: MapArea,
    isGreedy: boolean,
    taps: PinTaps,
  ) {
    const view = await openMap(element, {
      center: { lat, lng },
      zoom,
      gestureHandling: isGreedy ? 'greedy' : 'auto',
      styles: LOCATOR_MAP_STYLES,
    })
    return new StoreMap(view, taps)
  }

  /** Draws what has changed since the last time, which after most events is nothing. */
  show(shown: PinnedStores) {
    const placed = new Map(
      shown.stores
        .filter(({ position }) => position.length)
        .map(store => [store.track_by_value, store]),
    )
    for (const [key, pin] of this.pins) {
      if (placed.has(key)) continue
      pin.removeNote?.()
      pin.marker.remove()
      this.pins.delete(key)
    }
    for (const [key, store] of placed) this.draw(key, store, shown)
  }

  private draw(key: string, store: ListedStore, shown: PinnedStores) {
    const isCurrent = sameId(store.id, shown.selected?.id)
    const hasProducts = Boolean(store.available_products?.length)
    const canSelect = shown.isChoice || hasProducts
    const look = `${isCurrent} ${canSelect} ${color_scheme.getColor('pm_main_alt')}`
    const known = this.pins.get(key)
    const pin = known ?? { marker: this.add(store), look: '' }
    if (!known) this.pins.set(key, pin)
    if (pin.look !== look) {
      pin.look = look
      const icon = pinIcon(store, { isCurrent, canSelect }, shown.templates)
      // Where two stand at one spot, the one that she looks at covers the other.
      pin.marker.change({ icon, zIndex: (canSelect ? 1_000_000 : 1) + Number(isCurrent) })
    }
    const hasNote = shown.hasNotes && hasProducts
    if (hasNote) pin.removeNote ??= this.view.addLabel(placeOf(store), noteOf(store))
    else {
      pin.removeNote?.()
      pin.removeNote = undefined
    }
  }

  private add(store: ListedStore): MapMarker {
    const marker = this.view.addMarker({ position: placeOf(store), title: store.name })
    marker.onClick(() => this.taps.onTap(store))
    marker.onDoubleClick(() => this.taps.onDoubleTap(store))
    return marker
  }

  /** Shows all of them at once. */
  fit(stores: readonly ListedStore[], covered?: Padding) {
    const placed = stores.filter(({ position }) => position.length)
    if (placed.length === 1) this.goTo(placed[0]!, ALONE, covered)
    else this.view.fit(placed.map(placeOf), covered)
  }

  goTo(store: ListedStore, zoom: number, covered?: Padding) {
    if (store.position.length) this.view.center(placeOf(store), zoom, covered)
  }
}

const placeOf = ({ positionLatLng }: ListedStore) => positionLatLng as LatLng

/** "3 items open" */
function noteOf(store: ListedStore): HTMLElement {
  const note = document.createElement('span')
  note.className = 'merchant-availability'
  const items = document.createElement('b')
  items.textContent = availableProducts(store)
  const next = nextOpeningText(store)
  const state = hoursOf(store).isOpenNow() ? 'open' : next ? `opens at ${next}` : ''
  note.append(items, ` ${state}`)
  return note
}

import { color_scheme } from '../../bridge/colors/color-scheme'
import type { LatLng } from '../../bridge/remote-functions'
import type { CoveredSpace } from '../../outside/maps/google-maps'
import type { MapMarker } from '../../outside/maps/map-marker'
import { type MapArea, type MapView, openMap } from '../../outside/maps/map-view'
import { sameId } from '../../tools/same-id'
import { availableProducts, nextOpeningText } from '../merchant-status'
import { getStoreHours } from '../store-hours'
import type { ListedStore } from '../stores-list'
import { LOCATOR_MAP_STYLES } from './locator-map-styles'
import { type PinSvgTemplates, pinIcon } from './store-pins'

interface MapContent {
  stores: readonly ListedStore[]
  /** The selected store, whose pin stands out. */
  selected?: ListedStore
  /** Whether the shopper can buy from all stores, or only from those with the searched products. */
  canChooseEveryStore: boolean
  /** Whether pins have labels like "3 items open", for stores with the searched products. */
  showsPinLabels: boolean
  pinSvgTemplates?: PinSvgTemplates
}

interface Pin {
  marker: MapMarker
  /** All that can change the pin's icon, as a text. If this text changes, the icon is drawn again. */
  iconState: string
  removeLabel?: () => void
}

interface PinHandlers {
  onTap(store: ListedStore): void
  onDoubleTap(store: ListedStore): void
}

/** Zoom level for a single store. The map's own `fit()` would zoom in as far as possible. */
const SINGLE_STORE_ZOOM = 15

/** Map with a pin for each store. Stores without a position are left out. */
export class StoreMap {
  private readonly pins = new Map<string, Pin>()

  private constructor(
    readonly view: MapView,
    private readonly pinHandlers: PinHandlers,
  ) {}

  static async open(
    element: HTMLElement,
    { lat, lng, zoom }: MapArea,
    canOneFingerMoveMap: boolean,
    pinHandlers: PinHandlers,
  ) {
    const view = await openMap(element, {
      center: { lat, lng },
      zoom,
      gestureHandling: canOneFingerMoveMap ? 'greedy' : 'auto',
      styles: LOCATOR_MAP_STYLES,
    })
    return new StoreMap(view, pinHandlers)
  }

  /** Updates the pins. This runs each time the page is drawn, so it changes only pins that differ. */
  show(content: MapContent) {
    const storesByKey = new Map(
      content.stores
        .filter(({ position }) => position.length)
        .map(store => [store.track_by_value, store]),
    )
    for (const [key, pin] of this.pins) {
      if (storesByKey.has(key)) continue
      pin.removeLabel?.()
      pin.marker.remove()
      this.pins.delete(key)
    }
    for (const [key, store] of storesByKey) this.drawPin(key, store, content)
  }

  private drawPin(key: string, store: ListedStore, content: MapContent) {
    const isSelected = sameId(store.id, content.selected?.id)
    const hasProducts = Boolean(store.available_products?.length)
    const canBuyHere = content.canChooseEveryStore || hasProducts
    const iconState = `${isSelected} ${canBuyHere} ${color_scheme.getColor('pm_main_alt')}`
    const existing = this.pins.get(key)
    const pin = existing ?? { marker: this.addMarker(store), iconState: '' }
    if (!existing) this.pins.set(key, pin)
    if (pin.iconState !== iconState) {
      pin.iconState = iconState
      const icon = pinIcon(store, { isSelected, canBuyHere }, content.pinSvgTemplates)
      // Stores that the shopper can choose are in front of the others. Of two such stores at one place, the
      // selected store is in front.
      pin.marker.change({ icon, zIndex: (canBuyHere ? 1_000_000 : 1) + Number(isSelected) })
    }
    const hasLabel = content.showsPinLabels && hasProducts
    if (hasLabel) pin.removeLabel ??= this.view.addLabel(latLngOf(store), createPinLabel(store))
    else {
      pin.removeLabel?.()
      pin.removeLabel = undefined
    }
  }

  private addMarker(store: ListedStore): MapMarker {
    const marker = this.view.addMarker({ position: latLngOf(store), title: store.name })
    marker.onClick(() => this.pinHandlers.onTap(store))
    marker.onDoubleClick(() => this.pinHandlers.onDoubleTap(store))
    return marker
  }

  /** Moves the map so that all these stores are visible. */
  fit(stores: readonly ListedStore[], coveredSpace?: CoveredSpace) {
    const placedStores = stores.filter(({ position }) => position.length)
    if (placedStores.length === 1) this.goTo(placedStores[0]!, SINGLE_STORE_ZOOM, coveredSpace)
    else this.view.fit(placedStores.map(latLngOf), coveredSpace)
  }

  goTo(store: ListedStore, zoom: number, coveredSpace?: CoveredSpace) {
    if (store.position.length) this.view.jumpTo(latLngOf(store), zoom, coveredSpace)
  }
}

const latLngOf = ({ positionLatLng }: ListedStore) => positionLatLng as LatLng

/** The label "3 items open" means: the store has 3 of the searched products, and is open now. */
function createPinLabel(store: ListedStore): HTMLElement {
  const label = document.createElement('span')
  label.className = 'merchant-availability'
  const items = document.createElement('b')
  items.textContent = availableProducts(store)
  const opening = nextOpeningText(store)
  const state = getStoreHours(store).isOpenNow() ? 'open' : opening ? `opens at ${opening}` : ''
  label.append(items, ` ${state}`)
  return label
}

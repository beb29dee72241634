import { log } from '../../bridge/page/log'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import type { OfferingStore } from '../../bridge/remote-functions'
import type { GoogleMarker } from '../../outside/maps/google-maps'
import type { MapMarker } from '../../outside/maps/map-marker'
import type { StoreMap } from './store-map'

declare module '../../bridge/pellmora-widget' {
  interface SdkGlobal {
    /** Set by merchants' pages that can show a store's products. */
    productsBrowser?: { showProducts(storeId: string, query?: object): void }
    storemap?: StoreMap
  }
}

const COLOR_COUNT = 2 ** 24

/** A store's marker on the map. A click on it shows the store's name and address. */
export class StoreMarker {
  /** The maps service's own marker. Undefined until the map has loaded. */
  gMarker?: GoogleMarker
  /** The speech bubble with the store's name and address. Undefined until it has been opened. */
  infoWindow?: MapMarker['infoWindow']
  /** Draws `gMarker` and `infoWindow`. */
  private mapMarker?: MapMarker
  readonly color: string = '#5c6470'

  constructor(
    readonly storeMap: StoreMap,
    readonly store: OfferingStore,
  ) {}

  getGoogleMarker() {
    return this.gMarker
  }

  getInfoWindowContent(): HTMLElement {
    const content = document.createElement('div')
    const { name = '', address = '' } = this.store
    const heading = textElement('h3', name)
    // Only the page's title is above this heading, so level 3 would skip a level for screen readers.
    heading.setAttribute('aria-level', '2')
    // The site's own style for headings may be too large here.
    heading.style.cssText = 'margin: 0 0 8px; font: 600 16px / 1.4 sans-serif'
    content.append(heading, textElement('p', address))
    return content
  }

  getInfoWindow() {
    return this.infoWindow
  }

  showInfo() {
    this.mapMarker?.showInfo(this.getInfoWindowContent())
    this.infoWindow = this.mapMarker?.infoWindow
  }

  hideInfo() {
    this.mapMarker?.hideInfo()
  }

  /** `_area` is for `PellmoraStoreMarker`, which can also show the store's delivery area. */
  addToMap(_area?: boolean) {
    this.removeFromMap()
    this.mapMarker = this.storeMap.drawing?.drawMarker(this)
    this.gMarker = this.mapMarker?.marker
  }

  removeFromMap() {
    this.mapMarker?.remove()
    this.mapMarker = this.gMarker = undefined
  }

  onClick() {
    const { store, storeMap } = this
    log('Store got clicked:', store)
    storeMap.centerOnStore(store)
    if (!storeMap.dontShowInfoWindow) {
      storeMap.hideInfos()
      this.showInfo()
    }
    storeMap.onMarkerClickCallback?.(this)
  }
}

/** The marker of a store of the platform. It can also show the delivery area, and a button to the products. */
export class PellmoraStoreMarker extends StoreMarker {
  readonly deliveryColor = `#${Math.floor(Math.random() * COLOR_COUNT)
    .toString(16)
    .padStart(6, '0')}`
  /** A function that removes the delivery area from the map. Undefined if the map doesn't show the area. */
  deliveryPolygon?: () => void
  override readonly color = '#7a1f3d'

  override addToMap(area?: boolean) {
    super.addToMap()
    if (area && this.gMarker) this.deliveryPolygon = this.storeMap.drawing?.drawDeliveryArea(this)
  }

  override removeFromMap() {
    super.removeFromMap()
    this.deliveryPolygon?.()
    this.deliveryPolygon = undefined
  }

  override getInfoWindowContent() {
    const content = super.getInfoWindowContent()
    const { id } = this.store
    const { productsBrowser, storemap = this.storeMap } = pellmoraWidget
    if (!productsBrowser || !id) return content
    const shop = textElement('button', 'Shop!')
    shop.setAttribute('type', 'button')
    shop.addEventListener('click', () => productsBrowser.showProducts(id, storemap.queryCache))
    content.append(shop)
    return content
  }
}

function textElement(tag: 'h3' | 'p' | 'button', textContent: string) {
  return Object.assign(document.createElement(tag), { textContent })
}

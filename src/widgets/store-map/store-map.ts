import { errorLog, log } from '../../bridge/page/log'
import { createElement } from '../../bridge/page/page-element'
import { restoreWhenReplaced } from '../../bridge/page/restore-when-replaced'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { call } from '../../bridge/remote-function'
import type { LatLng, OfferingStore } from '../../bridge/remote-functions'
import type { GoogleMap } from '../../outside/maps/google-maps'
import type { MapStyle, MapView } from '../../outside/maps/map-view'
import '../../tools/late-scripts'
import { createFailureNotice } from '../load-failure-notice'
import { PellmoraStoreMarker, StoreMarker } from './store-marker'

interface StoreMapParams {
  /** The id of the element in which a new map is created. */
  element?: string
  /** The name of a global variable that has the page's own map. The page may put another map there later. */
  mapInstance?: string
  showDeliveryArea?: boolean
  enableScrollWheel?: boolean
  dontShowInfoWindow?: boolean
  onReady?(): void
}

/** How often to look whether the page has put another map into its global variable, in ms. */
const MAP_CHECK_INTERVAL_MS = 2000

/** Shows stores on a map: on one that the merchant's page already has, or on a new one. */
export class StoreMap {
  readonly storeMarkers: StoreMarker[] = []
  userMarker?: StoreMarker
  readonly showDeliveryArea: boolean
  readonly enableScrollWheel: boolean
  readonly dontShowInfoWindow: boolean
  onReadyCallback?: () => void
  onMarkerClickCallback?: (marker: StoreMarker) => void
  /** The map itself, an object of the maps service. */
  gMap?: GoogleMap
  /** The elements around a map that this class has created. Merchants' pages move and resize them. */
  mapContainer?: { root: HTMLElement; map_div: HTMLElement }
  /** Draws on `gMap`. Undefined until the map has loaded. */
  mapAdapter?: MapView
  /** The functions that draw on the map. Undefined until their script has loaded. */
  drawing?: typeof import('./map-drawing')
  /** The parameters of the last query: which products the stores on the map must have. */
  queryCache?: object
  /**
   * Counts the queries that have replaced all stores on the map. After each of them, the late answers to
   * earlier queries are ignored.
   */
  private queryCount = 0
  /** The message that the stores couldn't be loaded. */
  private notice?: HTMLElement

  constructor(
    params: StoreMapParams,
    /** Can replace the map's usual colours. */
    readonly manifest: { styles?: MapStyle[] } = {},
  ) {
    const { element, mapInstance } = params
    this.showDeliveryArea = params.showDeliveryArea ?? false
    this.enableScrollWheel = params.enableScrollWheel ?? false
    this.dontShowInfoWindow = params.dontShowInfoWindow ?? false
    this.onReadyCallback = params.onReady
    if (element) void this.createMap(element)
    else if (mapInstance) {
      void this.usePageMap(mapInstance)
      setInterval(() => this.usePageMap(mapInstance), MAP_CHECK_INTERVAL_MS)
    }
  }

  private async createMap(id: string) {
    const element = document.getElementById(id)
    if (!element) return errorLog(`There is no element “${id}” for the map.`)
    const mapElement = createElement('div', 'pellmora-google-map-container', true)
    const root = createElement('div', 'pellmora-map-container')
    root.style.cssText = 'position: relative; width: 100%; height: 100%'
    root.append(mapElement)
    element.replaceChildren(root)
    restoreWhenReplaced(root)
    this.mapContainer = { root: element, map_div: mapElement }
    try {
      this.drawing = await import('./map-drawing')
      const styles = this.getStyles()
      this.mapAdapter = await this.drawing.openNewMap(mapElement, this.enableScrollWheel, styles)
    } catch (reason) {
      errorLog('The map did not come:', reason)
      return element.replaceChildren(createFailureNotice(() => void this.createMap(id)))
    }
    this.gMap = this.mapAdapter.map
    this.onMapLoaded()
    // The browser may first ask the shopper for permission. The stores show without waiting for the answer.
    const position = await pellmoraWidget.location?.getLocation().catch(() => undefined)
    if (!position) return log("Couldn't set map center to user's")
    // The map stays where it is if the page or the shopper has moved it meanwhile.
    this.addUserLocation(position, this.mapAdapter.hasMoved)
  }

  /** Uses the map in the page's global variable, if it isn't in use yet. */
  private async usePageMap(name: string) {
    const map = (window as unknown as Record<string, GoogleMap | undefined>)[name]
    if (!map || map === this.gMap) return
    if (this.gMap) this.clearStoreMarkers()
    this.gMap = map
    try {
      this.drawing = await import('./map-drawing')
      const view = await this.drawing.mapViewOf(map)
      if (map !== this.gMap) return
      this.mapAdapter = view
    } catch (reason) {
      log('The map will be tried again:', reason)
      if (map === this.gMap) this.gMap = undefined
      return
    }
    this.onMapLoaded()
  }

  private onMapLoaded() {
    this.mapAdapter!.onClick(() => this.hideInfos())
    // The page may have added stores before the map had loaded. Their markers are put on the map now.
    for (const marker of this.getMarkers()) marker.addToMap(this.showDeliveryArea)
    this.showNotice()
    this.onReadyCallback?.()
  }

  onReady(callback: () => void) {
    this.onReadyCallback = callback
  }

  onMarkerClick(callback: (marker: StoreMarker) => void) {
    this.onMarkerClickCallback = callback
  }

  /** Adds a store of the platform. Its marker can show the delivery area, and lead to the products. */
  addPellmoraStore(store: OfferingStore) {
    this.addStoreMarker(new PellmoraStoreMarker(this, store))
  }

  /** Adds a store that isn't on the platform. */
  addStore(store: OfferingStore) {
    this.addStoreMarker(new StoreMarker(this, store))
  }

  addStoreMarker(marker: StoreMarker) {
    this.storeMarkers.push(marker)
    marker.addToMap(this.showDeliveryArea)
  }

  /** Marks the shopper's location, and moves the map there unless `staysInPlace` is set. */
  addUserLocation(location: LatLng, staysInPlace?: boolean) {
    this.userMarker?.removeFromMap()
    this.userMarker = new StoreMarker(this, { name: 'Your location', location, address: '' })
    this.userMarker.addToMap()
    if (!staysInPlace) this.setCenter(location)
  }

  getStoreMarkers() {
    return this.storeMarkers
  }

  getMarkers(): StoreMarker[] {
    return this.userMarker ? [...this.storeMarkers, this.userMarker] : [...this.storeMarkers]
  }

  clearStoreMarkers() {
    for (const marker of this.storeMarkers.splice(0)) marker.removeFromMap()
  }

  setCenter(position: LatLng) {
    this.mapAdapter?.panTo(position)
  }

  centerOnStore({ location }: OfferingStore) {
    if (location) this.setCenter(location)
  }

  hideInfos() {
    for (const marker of this.getMarkers()) marker.hideInfo()
  }

  private showNotice() {
    if (this.notice) this.gMap?.getDiv().append(this.notice)
  }

  /**
   * Says that the stores couldn't be loaded. Without this message, the empty map would say that no store has
   * the product.
   */
  private showFailure(tryAgain: () => void) {
    this.notice = createFailureNotice(tryAgain)
    this.notice.style.cssText = 'position: absolute; inset: 0; margin: auto; height: fit-content'
    this.showNotice()
  }

  /**
   * Replaces the stores on the map by those that match the query. With `keep`, the old stores stay on the map.
   */
  async query(params: object, keep?: boolean) {
    this.queryCache = params
    if (!keep) {
      this.clearStoreMarkers()
      this.queryCount++
    }
    const { queryCount } = this
    this.notice?.remove()
    this.notice = undefined
    let stores: OfferingStore[] | undefined
    try {
      stores = await call('queryOfferingStores', params)
    } catch {
      if (params === this.queryCache) this.showFailure(() => void this.query(params, keep))
    }
    if (queryCount !== this.queryCount) return
    for (const store of stores ?? []) this.addPellmoraStore(store)
  }

  /** The page's own colours for the map, if it has any. */
  getStyles() {
    return this.manifest.styles
  }
}

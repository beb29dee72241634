import type { LatLng } from '../../bridge/remote-functions'
import { messages } from '../../common/message-service'
import { metresBetween } from '../../outside/maps/distance'
import type { CoveredSpace } from '../../outside/maps/google-maps'
import { type MapArea, mapAreaOf, preloadMaps } from '../../outside/maps/map-view'
import { findPlace, type GeocodedPlace, isUnknownPlace } from '../../outside/maps/places'
import { isPresent } from '../../tools/is-blank'
import { joinRepeatedCalls } from '../../tools/join-repeated-calls'
import type { PublicText } from '../../tools/public-text'
import { settings } from '../../tools/settings'
import { runLater } from '../../view/run-later'
import { locateShopper } from '../locate-shopper'
import type { ListedStore } from '../stores-list'
import { approximateLocation, mapLocation } from './map-location'
import { MapMoveTracker } from './map-move-tracker'
import { StoreFinder, type StoreQuery } from './store-finder'
import { StoreMap } from './store-map'
import type { StoreTypeMatcher } from './store-types'
import { trackStorePicker } from './track-store-picker'

/** What the controller needs from the view around its map. */
interface StoreMapHost {
  /** If false, one finger scrolls the page around the map instead. */
  canOneFingerMoveMap: boolean
  /** In px: the space at each side of the map that other elements cover. */
  getCoveredSpace(): CoveredSpace
  onPinTap(store: ListedStore): void
  /** Called when the shopper chooses a store to buy from, not when a store is only selected to be looked at. */
  onShopperStoreChosen?(store: ListedStore): void
}

/** Zoom level at the start: a part of the country. */
const REGION_ZOOM = 6
/** Zoom level for a single place: its streets. */
const STREET_ZOOM = 15
/** The map counts as stopped after this time without a movement. */
const MAP_STOPPED_AFTER_MS = 100

/**
 * Finds stores and shows them on a map. When the shopper moves the map, stores of the new area are loaded. If
 * the maps service doesn't load, the list of stores works without the map.
 */
export class StoreMapController {
  readonly finder: StoreFinder
  map?: StoreMap
  hasMapFailed = false
  /** Whether the first search has ended, with or without stores. */
  hasSearched = false
  private mapElement?: HTMLElement
  private readonly moveTracker = new MapMoveTracker()
  private nextSearchArea: MapArea = { ...settings.defaultLocation, zoom: REGION_ZOOM, radius: 0 }
  private cancelMapStopTimer = () => {}
  private hasEnded = false

  constructor(
    query: StoreQuery,
    private readonly host: StoreMapHost,
  ) {
    this.finder = new StoreFinder(query)
  }

  /** Loads the first stores and the map at the same time. */
  async begin(element: HTMLElement) {
    this.mapElement = element
    preloadMaps()
    this.moveTracker.watch(element)
    this.setTypeFilter({})
    trackStorePicker('searchChanged')
    const center = mapLocation().getCenter() ?? (await approximateLocation())
    if (this.hasEnded) return
    const stores = this.loadStoresAround(center, REGION_ZOOM)
    const map = this.openMap(element)
    await stores
    this.hasSearched = true
    await map
    if (!this.moveTracker.isMovedByShopper) this.showAllStores()
  }

  end() {
    this.hasEnded = true
    this.cancelMapStopTimer()
  }

  private async openMap(element: HTMLElement) {
    try {
      const map = await StoreMap.open(element, this.nextSearchArea, this.host.canOneFingerMoveMap, {
        onTap: store => this.pinTapped(store),
        onDoubleTap: store => {
          trackStorePicker('markerDoubleClicked', store.name as PublicText)
          if (this.finder.canChoose(store)) this.host.onShopperStoreChosen?.(store)
        },
      })
      if (this.hasEnded) return
      map.view.onMoveEnd(this.onMapStop)
      this.map = map
    } catch (failure) {
      console.error("Can't show the map", failure)
      this.hasMapFailed = true
    }
  }

  private readonly onMapStop = () => {
    this.cancelMapStopTimer()
    this.cancelMapStopTimer = runLater(MAP_STOPPED_AFTER_MS, () => {
      const area = this.map?.view.area
      if (!area) return
      this.nextSearchArea = area
      if (this.moveTracker.isMovedByShopper) mapLocation().updateCenter(area)
      if (!this.finder.searchesMapArea) return
      if (!this.moveTracker.recordMapStop(area).mustLoadStores) return
      const { zoom, radius } = area
      trackStorePicker('mapCenterChanged', JSON.stringify({ zoom, radius }) as PublicText)
      // If the backend searches by name, it searches in all places, so the new area doesn't matter.
      if (!this.finder.searchText || !this.finder.isFilteredByBackend) void this.loadStores()
    })
  }

  readonly loadStores = () => this.finder.loadStores(this.nextSearchArea)

  /**
   * Loads the stores around a place to which the map is about to move. The search covers the map's area, or
   * more if `minRadius`, in metres, is larger.
   */
  private loadStoresAround(center: LatLng, zoom: number, minRadius = 0) {
    const area = mapAreaOf(center, zoom, this.mapElement!)
    this.nextSearchArea = { ...area, radius: Math.max(area.radius, minRadius) }
    mapLocation().updateCenter(center)
    this.moveTracker.announceMoveTo(this.nextSearchArea)
    return this.loadStores()
  }

  /** Moves the map so that all stores are visible. */
  showAllStores() {
    this.moveTracker.markMovedByApp()
    this.map?.fit(this.finder.stores ?? [], this.host.getCoveredSpace())
  }

  private pinTapped(store: ListedStore) {
    trackStorePicker('markerClicked', store.name as PublicText)
    this.finder.selected = store
    this.host.onPinTap(store)
  }

  chooseFromStoreCard(store: ListedStore) {
    trackStorePicker('storeSelectedFromCard', store.name as PublicText)
    this.host.onShopperStoreChosen?.(store)
  }

  /** Selects the store from which the shopper now buys, if this store is in the list. */
  selectShopperStore(id?: string) {
    const { finder } = this
    finder.shopperStoreId = id
    const store = finder.shopperStore
    if (!store) return
    finder.selected = store
    this.moveTracker.markMovedByApp()
    this.map?.goTo(store, STREET_ZOOM, this.host.getCoveredSpace())
  }

  /** Selects a store from the list or from a search's suggestions, and moves the map to this store. */
  showStore(store: ListedStore) {
    const { finder } = this
    const areNeighboursLoaded = finder.isListed(store) && !finder.searchText
    this.setSearchText('')
    finder.selected = store
    if (areNeighboursLoaded || !finder.searchesMapArea) this.moveTracker.markMovedByApp()
    else if (store.position.length)
      void this.loadStoresAround(store.positionLatLng as LatLng, STREET_ZOOM)
    // This store has no position, so the map stays where it is and shows the stores there.
    else void this.loadStores()
    this.map?.goTo(store, STREET_ZOOM, this.host.getCoveredSpace())
  }

  showPlace(place: GeocodedPlace) {
    const { bounds, viewport } = place.geometry
    const corner = (bounds ?? viewport).getNorthEast()
    this.setSearchText('')
    void this.loadStoresAround(
      place,
      STREET_ZOOM,
      metresBetween(place, { lat: corner.lat(), lng: corner.lng() }),
    )
    this.map?.view.fitPlace(place, this.host.getCoveredSpace())
  }

  /** Ends a search by text, and loads the stores of the map's area again. */
  clearSearch() {
    if (!this.finder.searchText) return
    this.setSearchText('')
    void this.loadStores()
  }

  showSearchResults() {
    trackStorePicker('showOnMap')
    this.showAllStores()
  }

  private setSearchText(text: string) {
    if (text !== this.finder.searchText) trackStorePicker('searchChanged')
    this.finder.searchText = text
  }

  private setTypeFilter(types: StoreTypeMatcher) {
    if (this.finder.isFilteredByBackend)
      trackStorePicker('storeTypeChanged', JSON.stringify(types) as PublicText)
    this.finder.typeFilter = types
  }

  /** Searches stores by name or address. If no store is found, moves the map to the place with this name. */
  async search(text: string) {
    const { finder } = this
    this.setSearchText(text)
    if (isPresent(finder.typeFilter)) this.setTypeFilter({})
    const hasFound = await this.loadStores()
    if (!text || !hasFound || finder.searchText !== text) return
    if (finder.stores?.length) return this.showAllStores()
    try {
      const place = await findPlace({ address: text })
      if (finder.searchText === text) this.showPlace(place)
    } catch (failure) {
      // If no place has this name, the empty list says enough, so no error message opens.
      if (finder.searchText === text && !isUnknownPlace(failure)) messages().failure(failure)
    }
  }

  filterByType(types: StoreTypeMatcher) {
    this.setTypeFilter(types)
    if (this.finder.isFilteredByBackend) void this.loadStores()
    else this.finder.updateSelection()
  }

  readonly goToShopper = joinRepeatedCalls(async () => {
    const place = await locateShopper()
    if (!place || this.hasEnded) return
    this.setSearchText('')
    void this.loadStoresAround(place, STREET_ZOOM)
    this.map?.view.jumpTo(place, STREET_ZOOM)
  })

  zoom(step: number) {
    const { view } = this.map ?? {}
    this.moveTracker.markMovedByShopper()
    if (view?.area) view.panTo(view.area, view.area.zoom + step)
  }
}

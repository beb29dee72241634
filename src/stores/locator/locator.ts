import type { LatLng } from '../../bridge/remote-functions'
import { messages } from '../../common/message-service'
import { metresBetween } from '../../outside/maps/distance'
import type { Padding } from '../../outside/maps/google-maps'
import { type MapArea, mapAreaOf, preloadMaps } from '../../outside/maps/map-view'
import { findPlace, type GeocodedPlace, isUnknownPlace } from '../../outside/maps/places'
import { isPresent } from '../../tools/is-blank'
import { settings } from '../../tools/settings'
import { singleFlight } from '../../tools/single-flight'
import { runLater } from '../../view/run-later'
import { locateShopper } from '../locate-shopper'
import type { ListedStore } from '../stores-list'
import { approximateLocation, mapLocation } from './map-location'
import { MapMoves } from './map-moves'
import { StoreFinder, type StoreQuery } from './store-finder'
import { StoreMap } from './store-map'
import type { StoreTypeMatcher } from './store-types'
import { trackStorePicker } from './track-store-picker'

interface LocatorHost {
  /** Whether the map moves under one finger: where nothing else is to be scrolled. */
  isGreedy: boolean
  /** What lies over the map's edges. */
  covered(): Padding
  /** The shopper has tapped on a store's pin. */
  onPin(store: ListedStore): void
  /** The shopper has decided for a store. None, where there is nothing to decide. */
  onSelect?(store: ListedStore): void
}

/** She sees a whole part of the country first, and then the stores that are there. */
const FAR = 6
const NEAR = 15
/** A map that goes on sooner has not come to rest. */
const PAUSE = 100

/** Stores around a place, on a map and in a list that works without it. */
export class Locator {
  readonly finder: StoreFinder
  map?: StoreMap
  /** The maps don't come. */
  hasNoMap = false
  /** Whether the first search has ended, one way or another. */
  hasStarted = false
  private element?: HTMLElement
  private readonly moves = new MapMoves()
  /** Where stores are looked for. */
  private place: MapArea = { ...settings.defaultLocation, zoom: FAR, radius: 0 }
  private stopWaiting = () => {}
  private isGone = false

  constructor(
    query: StoreQuery,
    private readonly host: LocatorHost,
  ) {
    this.finder = new StoreFinder(query)
  }

  /** The first stores don't wait for the map. */
  async begin(element: HTMLElement) {
    this.element = element
    preloadMaps()
    this.moves.watch(element)
    this.setTypes({})
    trackStorePicker('searchChanged', this.finder.text)
    const center = mapLocation().getCenter() ?? (await approximateLocation())
    if (this.isGone) return
    const stores = this.lookAround(center, FAR)
    const map = this.openMap(element)
    await stores
    this.hasStarted = true
    await map
    if (!this.moves.isByShopper) this.showAll()
  }

  end() {
    this.isGone = true
    this.stopWaiting()
  }

  private async openMap(element: HTMLElement) {
    try {
      const map = await StoreMap.open(element, this.place, this.host.isGreedy, {
        onTap: store => this.pinTapped(store),
        onDoubleTap: store => {
          trackStorePicker('markerDoubleClicked', store.name)
          if (this.finder.canChoose(store)) this.host.onSelect?.(store)
        },
      })
      if (this.isGone) return
      map.view.onRest(this.rests)
      this.map = map
    } catch (failure) {
      console.error("Can't show the map", failure)
      this.hasNoMap = true
    }
  }

  private readonly rests = () => {
    this.stopWaiting()
    this.stopWaiting = runLater(PAUSE, () => {
      const area = this.map?.view.area
      if (!area) return
      this.place = area
      if (this.moves.isByShopper) mapLocation().updateCenter(area)
      if (!this.finder.searchesAroundPlace || !this.moves.settleAt(area)) return
      const { lat, lng, zoom, radius } = area
      trackStorePicker('mapCenterChanged', { gCenter: { lat, lng }, lat, lng, zoom, radius })
      // What she has searched for by its name is the same everywhere.
      if (!this.finder.text) void this.find()
    })
  }

  readonly find = () => this.finder.find(this.place)

  /** Asks for the stores of a place to which the map is about to go, and at least so many metres around it. */
  private lookAround(center: LatLng, zoom: number, reach = 0) {
    const area = mapAreaOf(center, zoom, this.element!)
    this.place = { ...area, radius: Math.max(area.radius, reach) }
    mapLocation().updateCenter(center)
    this.moves.expectArea(this.place)
    return this.find()
  }

  /** The map goes where all the stores can be seen. */
  showAll() {
    this.moves.markMovedByApp()
    this.map?.fit(this.finder.merchants ?? [], this.host.covered())
  }

  private pinTapped(store: ListedStore) {
    trackStorePicker('markerClicked', store.name)
    this.finder.selected = store
    this.host.onPin(store)
  }

  /** On the card of the store that the shopper looks at. */
  chooseFromCard(store: ListedStore) {
    trackStorePicker('storeSelectedFromCard', store.name)
    this.host.onSelect?.(store)
  }

  /** The page around the locator has another store. One that is not listed changes nothing. */
  setCurrent(id?: string) {
    const { finder } = this
    finder.currentId = id
    const store = finder.currentStore
    if (!store) return
    finder.selected = store
    this.moves.markMovedByApp()
    this.map?.goTo(store, NEAR, this.host.covered())
  }

  /** From a list. One that was not on it may stand among others. */
  showStore(store: ListedStore) {
    const { finder } = this
    const isAmongOthers = finder.isListed(store) && !finder.text
    this.setText('')
    finder.selected = store
    if (isAmongOthers || !finder.searchesAroundPlace) this.moves.markMovedByApp()
    else if (store.position.length) void this.lookAround(store.positionLatLng as LatLng, NEAR)
    // The map stays where it is, and so do the stores that are there.
    else void this.find()
    this.map?.goTo(store, NEAR, this.host.covered())
  }

  showPlace(place: GeocodedPlace) {
    const { bounds, viewport } = place.geometry
    const corner = (bounds ?? viewport).getNorthEast()
    this.setText('')
    void this.lookAround(
      place,
      NEAR,
      metresBetween(place, { lat: corner.lat(), lng: corner.lng() }),
    )
    this.map?.view.fitPlace(place, this.host.covered())
  }

  /** What she has searched for is no longer meant. */
  clearSearch() {
    if (!this.finder.text) return
    this.setText('')
    void this.find()
  }

  /** The map takes the place of the list in which she has searched. */
  showFound() {
    trackStorePicker('showOnMap', this.finder.text)
    this.showAll()
  }

  private setText(text: string) {
    if (text !== this.finder.text) trackStorePicker('searchChanged', text)
    this.finder.text = text
  }

  private setTypes(types: StoreTypeMatcher) {
    if (this.finder.backendFiltersTypes) trackStorePicker('storeTypeChanged', types)
    this.finder.types = types
  }

  /** Stores of that name or in that street; where there are none, the place of that name. */
  async search(text: string) {
    const { finder } = this
    this.setText(text)
    if (isPresent(finder.types)) this.setTypes({})
    const hasFound = await this.find()
    if (!text || !hasFound || finder.text !== text) return
    if (finder.merchants?.length) return this.showAll()
    try {
      const place = await findPlace({ address: text })
      if (finder.text === text) this.showPlace(place)
    } catch (failure) {
      // Of what is neither a store nor a place, the empty list tells.
      if (finder.text === text && !isUnknownPlace(failure)) messages().error(failure)
    }
  }

  changeTypes(types: StoreTypeMatcher) {
    this.setTypes(types)
    if (this.finder.backendFiltersTypes) void this.find()
    else this.finder.keepOrSelectFirst()
  }

  /** To where the shopper's device is. */
  readonly locate = singleFlight(async () => {
    const place = await locateShopper()
    if (!place || this.isGone) return
    this.setText('')
    void this.lookAround(place, NEAR)
    this.map?.view.center(place, NEAR)
  })

  zoom(step: number) {
    const { view } = this.map ?? {}
    this.moves.markMovedByShopper()
    if (view?.area) view.lookAt(view.area, view.area.zoom + step)
  }
}

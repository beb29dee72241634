/*
 * Shows stores on a map and in a list, and reports the one the shopper chooses. The finder holds
 * the stores, the selected store and the place from which distances are measured; the component
 * holds the map and which view is visible. At the start a place is chosen, then the map opens
 * while the stores near that place load. Tapping a pin or a row selects a store, and its card
 * offers the final choice. After each update the finder's state is passed on to the map.
 */
import { Component, createRef } from 'preact'
import type { LatLng } from '../../bridge/remote-functions'
import type { MapMarker } from '../../outside/maps/map-marker'
import { ADDRESSES_ONLY } from '../../outside/maps/places'
import { AddressSearch } from '../../pieces/address-search'
import { Alert } from '../../pieces/alert'
import { recoverFocus } from '../../pieces/recover-focus'
import { SpinnerIcon } from '../../pieces/spinner'
import { StepBack } from '../../pieces/step-back'
import { joinRepeatedCalls } from '../../tools/join-repeated-calls'
import type { PublicText } from '../../tools/public-text'
import { locateShopper } from '../locate-shopper'
import { mapLocation } from '../locator/map-location'
import { MapMoveTracker } from '../locator/map-move-tracker'
import { StoreMap } from '../locator/store-map'
import type { PinSvgTemplates } from '../locator/store-pins'
import { trackStorePicker } from '../locator/track-store-picker'
import { MerchantCardDragger } from '../merchant-card-dragger'
import { MerchantCardFull } from '../merchant-card-full'
import { MerchantListItem } from '../merchant-items'
import { MerchantList } from '../merchant-list'
import { milesText } from '../nearness'
import type { ListedStore } from '../stores-list'
import { type NearbySearchOptions, NearbyStoreFinder } from './nearby-store-finder'
import { OfferTypeUnavailable } from './offer-type-unavailable'

interface AppStorePickerProps extends NearbySearchOptions {
  /** Whether the list is visible at first, not the map. */
  startWithList?: boolean
  /**
   * Whether the picker fills a page, below that page's header. If false, the map is a part of a longer page,
   * and one finger scrolls that page instead of the map.
   */
  hasHeader?: boolean
  /** The merchant's own pictures for the pins. */
  markers?: PinSvgTemplates
  /** Called when the shopper chooses a store to buy from: on its card, or by a double tap on its pin. */
  onShopperStoreChosen(storeId: string): void
}

const REGION_ZOOM = 6
const STREET_ZOOM = 15
/** In px: the search at the top and the card at the bottom cover this much of the map. */
const COVERED_SPACE = { top: 76, bottom: 142 }
const SHOPPER_DOT_COLOR = '#4285F4'

/** Lets the shopper of a phone app with several stores choose one of them, on a map or in a list. */
export class AppStorePicker extends Component<AppStorePickerProps> {
  private readonly mapElement = createRef<HTMLDivElement>()
  /**
   * The finder gets a function and not the props themselves, so it can read the current props even
   * after the parent has changed them.
   */
  private readonly finder = new NearbyStoreFinder(() => this.props)
  private isListVisible = Boolean(this.props.startWithList)
  private wasListVisible = this.isListVisible
  /**
   * Undefined until the map has opened, and for good if that fails. So most methods use
   * `this.map?.`, and the list works without a map.
   */
  private map?: StoreMap
  private readonly moveTracker = new MapMoveTracker()
  private hasMapFailed = false
  private shopperMarker?: MapMarker
  private lastStoreId = this.props.currentMerchantId

  /**
   * The map isn't awaited at once, so that the stores load at the same time. It is awaited before
   * the marker and the fit, which would do nothing without a map. `openMap` catches its own
   * failure, so a broken map doesn't stop the steps after it.
   */
  override async componentDidMount() {
    const place = await this.finder.chooseStartPlace()
    // The shopper may have left this screen meanwhile.
    if (!this.mapElement.current) return
    const map = this.openMap(place)
    await this.finder.loadStoresNear(place)
    await map
    // Without an address in the finder, the start place isn't marked as the shopper's position.
    if (this.finder.address) this.markShopperPosition(place)
    this.showAllStores()
  }

  override componentDidUpdate() {
    const { finder, map, isListVisible } = this
    // Compares with the last update, so that the focus moves only when the list has just closed
    // and not at each redraw.
    if (isListVisible !== this.wasListVisible) {
      this.wasListVisible = isListVisible
      const picker = this.mapElement.current?.closest('.app-store-picker')
      // The list is hidden now, and its tapped row had the focus. So the focus moves to the store's card.
      if (!isListVisible)
        recoverFocus(picker?.querySelector<HTMLElement>('.merchant-card-base button'))
    }
    const { currentMerchantId, markers } = this.props
    // Without this comparison, each redraw would select the shopper's store again and move the map
    // back to it.
    if (currentMerchantId !== this.lastStoreId) {
      this.lastStoreId = currentMerchantId
      if (finder.shopperStore) this.select(finder.shopperStore)
    }
    // Preact doesn't draw the pins, so the map gets the current state after each update. Until the
    // stores have loaded, it gets an empty list.
    map?.show({
      stores: finder.stores ?? [],
      selected: finder.selected,
      canChooseEveryStore: true,
      showsPinLabels: false,
      pinSvgTemplates: markers,
    })
  }

  private async openMap({ lat, lng }: LatLng) {
    const element = this.mapElement.current!
    const area = { lat, lng, zoom: REGION_ZOOM, radius: 0 }
    this.moveTracker.watch(element)
    try {
      // An omitted `hasHeader` counts as true. Only an explicit false makes the map a part of a
      // longer page.
      this.map = await StoreMap.open(element, area, this.props.hasHeader !== false, {
        // A tap only selects the store and leaves the map where it is, unlike `select`, which also
        // moves the map.
        onTap: store => {
          trackStorePicker('markerClicked', store.name as PublicText)
          this.finder.selected = store
        },
        onDoubleTap: ({ id, name }) => {
          trackStorePicker('markerDoubleClicked', name as PublicText)
          this.props.onShopperStoreChosen(id)
        },
      })
      this.map.view.onMoveEnd(this.rememberMapCenter)
    } catch (failure) {
      console.error("Can't show the map", failure)
      // The picker goes on as a list: the button that switches to the map disappears, and
      // `showOnMap` keeps the list open.
      this.hasMapFailed = true
      this.isListVisible = true
    }
  }

  /** Remembers where the shopper has moved the map. The next map begins there. */
  private readonly rememberMapCenter = () => {
    const { area } = this.map!.view
    // Movements by the app end here too, such as fitting all stores. Storing those would replace
    // the place to which the shopper had moved the map. So `markMovedByApp` has to be called
    // before each of them.
    if (area && this.moveTracker.isMovedByShopper) mapLocation().updateCenter(area)
  }

  private showAllStores() {
    this.moveTracker.markMovedByApp()
    this.map?.fit(this.finder.stores ?? [], COVERED_SPACE)
  }

  private async loadStoresNear(place: LatLng) {
    if (await this.finder.loadStoresNear(place)) this.showAllStores()
  }

  private select(store: ListedStore) {
    this.finder.selected = store
    this.moveTracker.markMovedByApp()
    this.map?.goTo(store, STREET_ZOOM, COVERED_SPACE)
  }

  private readonly showOnMap = (store: ListedStore) => {
    this.isListVisible = this.hasMapFailed
    this.select(store)
  }

  private readonly showList = () => {
    this.isListVisible = true
  }

  private readonly confirmChoice = (store: ListedStore) => {
    trackStorePicker('storeSelectedFromCard', store.name as PublicText)
    this.props.onShopperStoreChosen(store.id)
  }

  /**
   * If no place is found, the dot, the order of the stores and the map all stay as they are.
   */
  private readonly moveMapToShopper = joinRepeatedCalls(async () => {
    const place = await locateShopper()
    if (!place) return
    this.markShopperPosition(place)
    this.finder.sortByDistanceFrom(place)
    this.moveTracker.markMovedByApp()
    this.map?.view.jumpTo(place, STREET_ZOOM)
  })

  private markShopperPosition({ lat, lng }: LatLng) {
    // Otherwise each new position would leave the old dot on the map.
    this.shopperMarker?.remove()
    this.shopperMarker = this.map?.view.addMarker({
      position: { lat, lng },
      title: 'You are here',
      icon: {
        circle: 7,
        fillColor: SHOPPER_DOT_COLOR,
        fillOpacity: 1,
        strokeColor: SHOPPER_DOT_COLOR,
        strokeOpacity: 0.3,
        strokeWeight: 12,
      },
    })
  }

  private renderList() {
    const { finder } = this
    // The default is for the counts only. `MerchantList` gets `finder.stores` itself, because it
    // draws placeholders for undefined but the message for an empty list. Its retry repeats the
    // search around the same origin, and does nothing while there is none.
    const { stores = [], isOfferTypeUnavailable, failure, distanceOrigin } = finder
    return (
      <div class="store-list-panel" inert={!this.isListVisible}>
        {isOfferTypeUnavailable && (
          <OfferTypeUnavailable
            offerType={this.props.offerType}
            hasOtherStores={stores.length > 0}
          />
        )}
        {stores.length > 0 && <p class="hr-sect">{stores.length} stores</p>}
        {(!isOfferTypeUnavailable || stores.length > 0) && (
          <MerchantList
            merchants={finder.stores}
            isLoading={finder.isLoading}
            failure={failure}
            onRetry={() => distanceOrigin && this.loadStoresNear(distanceOrigin)}
            emptyText="There are no stores here."
            renderStore={store => (
              <MerchantListItem
                merchant={store}
                distance={milesText(store, distanceOrigin)}
                onSelect={() => this.showOnMap(store)}
              />
            )}
          />
        )}
      </div>
    )
  }

  /**
   * The map's element is drawn even behind the open list, because the map is opened in it only
   * once. The card has the store's id as `key`, so an opened table of hours doesn't carry over to
   * the next store. In the same way, the address search starts anew when the finder's address
   * changes.
   */
  render() {
    const { finder, isListVisible } = this
    const { selected, addressProblem } = finder
    return (
      <div class={`store-picker app-store-picker ${isListVisible ? 'shows-list' : ''}`}>
        {this.props.startWithList && !isListVisible && <StepBack onBack={this.showList} />}
        <div class="store-picker-top">
          <div class="search-auto-complete">
            <AddressSearch
              key={finder.address}
              label={finder.address ?? 'Enter your address...'}
              placeFilter={ADDRESSES_ONLY}
              onPlaceChosen={place => this.loadStoresNear(place)}
            />
            <i class="fa fa-search" />
          </div>
          {!this.hasMapFailed && (
            <button
              type="button"
              class="show-list pm-float"
              onClick={() => {
                this.isListVisible = !isListVisible
              }}
            >
              <i class={`fa ${isListVisible ? 'fa-map' : 'fa-th-list'}`} />{' '}
              {isListVisible ? 'Map' : 'List'}
            </button>
          )}
          {addressProblem && <Alert>{addressProblem}</Alert>}
          {finder.stores && !isListVisible && (
            <button
              type="button"
              class="pm-icon-button pm-float"
              aria-label="Locate me"
              onClick={this.moveMapToShopper}
            >
              <i class="fa fa-location-arrow" />
            </button>
          )}
        </div>
        {this.renderList()}
        {!finder.stores && (
          <div class="store-picker-start" role="status" aria-label="Loading">
            <SpinnerIcon />
          </div>
        )}
        {selected && !isListVisible && (
          <MerchantCardDragger>
            {expansion => (
              <MerchantCardFull
                key={selected.id}
                merchant={selected}
                isCurrent={finder.isCurrent(selected)}
                distance={milesText(selected, finder.distanceOrigin)}
                expansion={expansion}
                onSelectStore={() => this.confirmChoice(selected)}
              />
            )}
          </MerchantCardDragger>
        )}
        {/* Inert, so that keyboards and screen readers skip pins behind the open list. */}
        <div class="pm-stage" inert={isListVisible}>
          <div ref={this.mapElement} id="store-picker-map" />
        </div>
      </div>
    )
  }
}

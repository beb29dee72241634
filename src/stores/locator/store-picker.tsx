import { Component, type ComponentType, createRef } from 'preact'
import { isOurOutermostWindow } from '../../bridge/page/main-window'
import { modals } from '../../common/modal-service'
import { loadVisiblePart } from '../../pieces/fit-to-visible-part'
import { recoverFocus } from '../../pieces/recover-focus'
import { SpinnerIcon } from '../../pieces/spinner'
import { inBackground } from '../../tools/in-background'
import { sameId } from '../../tools/same-id'
import { redraw } from '../../view/redraw'
import type { MerchantCardBaseProps } from '../merchant-card-base'
import { MerchantCardDragger } from '../merchant-card-dragger'
import { MerchantCardFull } from '../merchant-card-full'
import { MerchantSearchItem } from '../merchant-items'
import { MerchantList } from '../merchant-list'
import type { ListedStore } from '../stores-list'
import { SearchAutoComplete } from './search-auto-complete'
import type { StoreQuery } from './store-finder'
import { StoreMapController } from './store-map-controller'
import type { PinSvgTemplates } from './store-pins'
import { openStoreSearch } from './store-search-screen'
import { StoreTypePicker } from './store-type-picker'

export interface StoreProductsProps {
  store: ListedStore
}

interface StorePickerProps {
  query: StoreQuery
  /**
   * Whether the picker fills a page, below that page's header. If false, the map is a part of a longer page,
   * and one finger scrolls that page instead of the map.
   */
  hasHeader?: boolean
  /** The store from which the shopper buys. */
  currentMerchantId?: string
  /** The merchant's own pictures for the pins. */
  markers?: PinSvgTemplates
  /** Draws the found products of the selected store, with buttons to buy them. */
  StoreProducts: ComponentType<StoreProductsProps>
  /**
   * Called when the shopper chooses a store to buy from: on its card, or by a double tap on its pin. Without
   * this function, shoppers can only look at the stores and buy their products.
   */
  onShopperStoreChosen?(store: ListedStore): void
}

/** In px: the sizes of what covers the map: the column at the left, a row of buttons, a collapsed card. */
const COLUMN_WIDTH = 392
const ROW_HEIGHT = 64
const CARD_HEIGHT = 142
/** Above this zoom level there is room for a label below each pin. */
const PIN_LABELS_ZOOM = 13

/** Finds stores on a map and in a list. For another query, the parent has to set another `key`. */
export class StorePicker extends Component<StorePickerProps> {
  private readonly mapElement = createRef<HTMLDivElement>()
  private readonly panel = createRef<HTMLDivElement>()
  /**
   * In a wide window, a column over the map has the search, and below it the list of stores or a store's card.
   * On phones, search and list are on a screen of their own.
   */
  private readonly wideWindow = matchMedia('(min-width: 801px)')
  /** What the shopper has opened below the search, in a wide window. Undefined until they open something. */
  private chosenPanelContent?: 'list' | 'card' | 'nothing'
  /** The store of the tapped pin. Screen readers read its name, because the focus stays on the map. */
  private tappedStoreName?: string
  /** Whether a pin was tapped, and the card of its store isn't drawn yet. */
  private isCardAwaited = false
  private readonly controller = new StoreMapController(this.props.query, {
    canOneFingerMoveMap: this.props.hasHeader !== false,
    getCoveredSpace: () =>
      this.wideWindow.matches
        ? { left: this.panelContent === 'nothing' ? 0 : COLUMN_WIDTH, top: ROW_HEIGHT }
        : { top: 2 * ROW_HEIGHT, bottom: CARD_HEIGHT },
    onPinTap: ({ name }) => {
      this.chosenPanelContent = 'card'
      this.tappedStoreName = name
      this.isCardAwaited = true
    },
    onShopperStoreChosen: store => this.props.onShopperStoreChosen?.(store),
  })

  override componentDidMount() {
    this.wideWindow.addEventListener('change', redraw)
    this.controller.finder.shopperStoreId = this.props.currentMerchantId
    void this.controller.begin(this.mapElement.current!)
  }

  override componentDidUpdate({ currentMerchantId: before }: StorePickerProps) {
    const { finder, map } = this.controller
    const { currentMerchantId } = this.props
    if (currentMerchantId !== before) this.controller.selectShopperStore(currentMerchantId)
    // The card has replaced the list, whose tapped row had the focus. So the focus moves to the card.
    if (this.panelContent === 'card') recoverFocus(this.panel.current)
    if (this.isCardAwaited) this.showTappedCard()
    map?.show({
      stores: finder.stores ?? [],
      selected: finder.selected,
      canChooseEveryStore: finder.canChooseEveryStore,
      showsPinLabels: !finder.canChooseEveryStore && (map.view.area?.zoom ?? 0) > PIN_LABELS_ZOOM,
      pinSvgTemplates: this.props.markers,
    })
  }

  override componentWillUnmount() {
    this.wideWindow.removeEventListener('change', redraw)
    this.controller.end()
  }

  /** On phones the card is at the map's lower end, which may be out of sight on a merchant's page. */
  private showTappedCard() {
    this.isCardAwaited = false
    const picker = this.mapElement.current!.closest('.store-picker')!
    const card = picker.querySelector('.merchant-card-base')
    if (card && !this.wideWindow.matches && !isOurOutermostWindow())
      inBackground(loadVisiblePart().then(({ showElement }) => showElement(card)))
  }

  private readonly showStore = (store: ListedStore) => {
    this.chosenPanelContent = 'card'
    this.controller.showStore(store)
    modals().hide()
  }

  /** If there are no stores, the list opens by itself, because it has a message that says why. */
  private get isWithoutStores() {
    const { stores, failure } = this.controller.finder
    return Boolean(failure) || stores?.length === 0
  }

  private get panelContent() {
    const isNeeded = this.controller.hasMapFailed || this.isWithoutStores
    return this.chosenPanelContent ?? (isNeeded ? 'list' : 'nothing')
  }

  private renderSearch() {
    const { controller } = this
    return (
      <SearchAutoComplete
        text={controller.finder.searchText}
        suggestStores={text => controller.finder.suggest(text)}
        onPlaceChosen={place => {
          controller.showPlace(place)
          modals().hide()
        }}
        onStoreChosen={this.showStore}
        onSearch={text => {
          if (text) this.chosenPanelContent = 'list'
          void controller.search(text)
        }}
      />
    )
  }

  private renderList() {
    const { finder, loadStores } = this.controller
    return (
      <MerchantList
        merchants={finder.stores}
        isLoading={finder.isLoading}
        failure={finder.failure}
        onRetry={loadStores}
        emptyText="Sorry, your search did not match any of our stores."
        renderStore={store => (
          <MerchantSearchItem
            merchant={store}
            searchTerm={finder.searchText}
            isSelected={sameId(store.id, finder.selected?.id)}
            onSelect={() => this.showStore(store)}
          />
        )}
      />
    )
  }

  private renderCard(expansion?: MerchantCardBaseProps['expansion']) {
    const { StoreProducts, onShopperStoreChosen } = this.props
    const { selected, canChooseEveryStore } = this.controller.finder
    if (!selected) return null
    return (
      <MerchantCardFull
        key={selected.track_by_value}
        merchant={selected}
        expansion={expansion}
        onSelectStore={
          canChooseEveryStore && onShopperStoreChosen
            ? () => this.controller.chooseFromStoreCard(selected)
            : undefined
        }
      >
        {selected.available_products?.length ? <StoreProducts store={selected} /> : null}
      </MerchantCardFull>
    )
  }

  private readonly openSearch = () => {
    const { controller } = this
    openStoreSearch({
      renderSearch: () => this.renderSearch(),
      renderList: () => this.renderList(),
      onShowOnMap: () => controller.showSearchResults(),
      onClose: () => controller.clearSearch(),
    })
  }

  private renderStoreTypes() {
    const { finder } = this.controller
    if (!finder.searchesMapArea) return null
    return (
      <StoreTypePicker
        storeTypeMatcher={finder.typeFilter}
        onChange={types => this.controller.filterByType(types)}
      />
    )
  }

  private renderMapButton(label: string, icon: string, act: () => void) {
    return (
      <button type="button" class="pm-icon-button pm-float" aria-label={label} onClick={act}>
        <i class={`fa ${icon}`} />
      </button>
    )
  }

  private renderLocateButton() {
    const { goToShopper } = this.controller
    return this.renderMapButton('Locate me', 'fa-location-arrow', goToShopper)
  }

  private renderWide() {
    const { controller, panelContent } = this
    return (
      <>
        <div class="store-picker-search">
          {this.renderSearch()}
          <button
            type="button"
            class={`toggle-scroller pm-icon-button ${panelContent === 'list' ? 'opened' : ''}`}
            aria-label="Stores"
            aria-expanded={panelContent === 'list'}
            onClick={() => {
              this.chosenPanelContent = panelContent === 'list' ? 'nothing' : 'list'
            }}
          >
            <i class={`fa ${panelContent === 'card' ? 'fa-chevron-left' : 'fa-bars'}`} />
          </button>
          {panelContent !== 'nothing' && (
            <div ref={this.panel} class="store-picker-panel" tabIndex={-1}>
              {panelContent === 'card' ? this.renderCard() : this.renderList()}
            </div>
          )}
        </div>
        {this.renderStoreTypes()}
        <div class="map-buttons">
          {this.renderLocateButton()}
          {controller.map && this.renderMapButton('Zoom in', 'fa-plus', () => controller.zoom(1))}
          {controller.map &&
            this.renderMapButton('Zoom out', 'fa-minus', () => controller.zoom(-1))}
        </div>
      </>
    )
  }

  private renderNarrow() {
    const { finder, hasMapFailed } = this.controller
    return (
      <>
        <div class="store-picker-top">
          <button type="button" class="open-search pm-float" onClick={this.openSearch}>
            <i class="fa fa-search" />
            <span>{finder.searchText || 'Search store or address...'}</span>
          </button>
          {this.renderStoreTypes()}
          {this.renderLocateButton()}
          {this.isWithoutStores && !hasMapFailed && (
            <div class="store-picker-news pm-float">{this.renderList()}</div>
          )}
        </div>
        {hasMapFailed && <div class="store-list-panel">{this.renderList()}</div>}
        {finder.selected && (
          <MerchantCardDragger>{expansion => this.renderCard(expansion)}</MerchantCardDragger>
        )}
      </>
    )
  }

  render() {
    const { hasSearched, hasMapFailed, map } = this.controller
    const isWide = this.wideWindow.matches
    return (
      <div class={`store-picker ${isWide ? 'is-wide' : ''} ${hasMapFailed ? 'has-no-map' : ''}`}>
        {(!hasSearched || !(map || hasMapFailed)) && (
          <div class="store-picker-start" role="status" aria-label="Loading">
            <SpinnerIcon />
          </div>
        )}
        {hasSearched && (isWide ? this.renderWide() : this.renderNarrow())}
        {/* The map is last, so that by keyboard shoppers reach the search before all the pins. */}
        <div class="pm-stage">
          <div ref={this.mapElement} id="store-picker-map" />
        </div>
        <p class="pm-unseen" aria-live="polite">
          {this.tappedStoreName}
        </p>
      </div>
    )
  }
}

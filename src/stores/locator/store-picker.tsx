import { Component, type ComponentType, createRef } from 'preact'
import { modals } from '../../common/modal-service'
import { recoverFocus } from '../../pieces/recover-focus'
import { SpinnerIcon } from '../../pieces/spinner'
import { sameId } from '../../tools/same-id'
import { refresh } from '../../view/refresh'
import type { MerchantCardProps } from '../merchant-card'
import { MerchantCardDragger } from '../merchant-card-dragger'
import { MerchantCardFull } from '../merchant-card-full'
import { MerchantSearchItem } from '../merchant-items'
import { MerchantList } from '../merchant-list'
import type { ListedStore } from '../stores-list'
import { Locator } from './locator'
import { SearchAutoComplete } from './search-auto-complete'
import type { StoreQuery } from './store-finder'
import type { PinTemplates } from './store-pins'
import { openStoreSearch } from './store-search-screen'
import { StoreTypePicker } from './store-type-picker'

export interface StoreShelfProps {
  store: ListedStore
}

interface StorePickerProps {
  query: StoreQuery
  /** If false, the map is a part of a longer page, and one finger scrolls that page instead of the map. */
  hasHeader?: boolean
  /** The store that the page around the picker shows. Selected at the start if `query` names the stores. */
  currentMerchantId?: string
  markers?: PinTemplates
  /** Shows the products of the search that a store has, with buttons to buy them. */
  Shelf: ComponentType<StoreShelfProps>
  /** Called when the shopper chooses a store, on its card or by a double tap on its pin. */
  onSelect?(store: ListedStore): void
}

/** What covers the map, in px: the column at its left, a row of buttons, and a closed card. */
const COLUMN_WIDTH = 392
const ROW_HEIGHT = 64
const CARD_HEIGHT = 142
/** Zoom level from which there is room for notes below the pins. */
const NOTES_ZOOM = 13

/** Finds stores on a map and in a list. Needs a `key` that changes with the query. */
export class StorePicker extends Component<StorePickerProps> {
  private readonly element = createRef<HTMLDivElement>()
  private readonly panel = createRef<HTMLDivElement>()
  /** In a wide window, search, list and card are in a column over the map. Phones show only one at a time. */
  private readonly wideWindow = matchMedia('(min-width: 801px)')
  /** The part of the column that the shopper has opened below the search. Undefined until she opens one. */
  private chosenColumn?: 'list' | 'card' | 'nothing'
  /** The store of the tapped pin, for screen readers: the focus stays on the map. */
  private tappedStore?: string
  private readonly locator = new Locator(this.props.query, {
    isGreedy: this.props.hasHeader !== false,
    covered: () =>
      this.wideWindow.matches
        ? { left: this.column === 'nothing' ? 0 : COLUMN_WIDTH, top: ROW_HEIGHT }
        : { top: 2 * ROW_HEIGHT, bottom: CARD_HEIGHT },
    onPin: ({ name }) => {
      this.chosenColumn = 'card'
      this.tappedStore = name
    },
    onSelect: store => this.props.onSelect?.(store),
  })

  override componentDidMount() {
    this.wideWindow.addEventListener('change', refresh)
    this.locator.finder.pageStoreId = this.props.currentMerchantId
    void this.locator.begin(this.element.current!)
  }

  override componentDidUpdate({ currentMerchantId: before }: StorePickerProps) {
    const { finder, map } = this.locator
    const { currentMerchantId } = this.props
    if (currentMerchantId !== before) this.locator.setPageStore(currentMerchantId)
    // The tapped row of the list is gone, and with it the focus.
    if (this.column === 'card') recoverFocus(this.panel.current)
    map?.show({
      stores: finder.stores ?? [],
      selected: finder.selected,
      canChooseAny: finder.canChooseAny,
      hasNotes: !finder.canChooseAny && (map.view.area?.zoom ?? 0) > NOTES_ZOOM,
      templates: this.props.markers,
    })
  }

  override componentWillUnmount() {
    this.wideWindow.removeEventListener('change', refresh)
    this.locator.end()
  }

  private readonly openStore = (store: ListedStore) => {
    this.chosenColumn = 'card'
    this.locator.showStore(store)
    modals().hide()
  }

  /** Whether there are no stores. The list then opens by itself, because its message says why. */
  private get isWithoutStores() {
    const { stores, failure } = this.locator.finder
    return Boolean(failure) || stores?.length === 0
  }

  private get column() {
    const isNeeded = this.locator.hasNoMap || this.isWithoutStores
    return this.chosenColumn ?? (isNeeded ? 'list' : 'nothing')
  }

  private renderSearch() {
    const { locator } = this
    return (
      <SearchAutoComplete
        text={locator.finder.text}
        suggestStores={text => locator.finder.suggest(text)}
        onPlace={place => {
          locator.showPlace(place)
          modals().hide()
        }}
        onMerchant={this.openStore}
        onSearch={text => {
          if (text) this.chosenColumn = 'list'
          void locator.search(text)
        }}
      />
    )
  }

  private renderList() {
    const { finder, find } = this.locator
    return (
      <MerchantList
        merchants={finder.stores}
        isLoading={finder.isFinding}
        failure={finder.failure}
        onRetry={find}
        noneText="Sorry, your search did not match any of our stores."
        item={store => (
          <MerchantSearchItem
            merchant={store}
            searchTerm={finder.text}
            isSelected={sameId(store.id, finder.selected?.id)}
            onSelect={() => this.openStore(store)}
          />
        )}
      />
    )
  }

  private renderCard(toggle?: MerchantCardProps['toggle']) {
    const { Shelf, onSelect } = this.props
    const { selected, canChooseAny } = this.locator.finder
    if (!selected) return null
    return (
      <MerchantCardFull
        key={selected.track_by_value}
        merchant={selected}
        toggle={toggle}
        onSelectStore={
          canChooseAny && onSelect ? () => this.locator.chooseFromCard(selected) : undefined
        }
      >
        {selected.available_products?.length ? <Shelf store={selected} /> : null}
      </MerchantCardFull>
    )
  }

  /** On phones the search opens over the whole screen. */
  private readonly openSearch = () => {
    const { locator } = this
    openStoreSearch({
      renderSearch: () => this.renderSearch(),
      renderList: () => this.renderList(),
      onShowOnMap: () => locator.showFound(),
      onClose: () => locator.clearSearch(),
    })
  }

  private renderTypes() {
    const { finder } = this.locator
    if (!finder.searchesAroundPlace) return null
    return (
      <StoreTypePicker
        storeTypeMatcher={finder.typeFilter}
        onChange={types => this.locator.changeTypes(types)}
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
    const { locate } = this.locator
    return this.renderMapButton('Locate me', 'fa-location-arrow', locate)
  }

  private renderWide() {
    const { locator, column } = this
    return (
      <>
        <div class="store-picker-search">
          {this.renderSearch()}
          <button
            type="button"
            class={`toggle-scroller pm-icon-button ${column === 'list' ? 'opened' : ''}`}
            aria-label="Stores"
            aria-expanded={column === 'list'}
            onClick={() => {
              this.chosenColumn = column === 'list' ? 'nothing' : 'list'
            }}
          >
            <i class={`fa ${column === 'card' ? 'fa-chevron-left' : 'fa-bars'}`} />
          </button>
          {column !== 'nothing' && (
            <div ref={this.panel} class="store-picker-panel" tabIndex={-1}>
              {column === 'card' ? this.renderCard() : this.renderList()}
            </div>
          )}
        </div>
        {this.renderTypes()}
        <div class="map-buttons">
          {this.renderLocateButton()}
          {locator.map && this.renderMapButton('Zoom in', 'fa-plus', () => locator.zoom(1))}
          {locator.map && this.renderMapButton('Zoom out', 'fa-minus', () => locator.zoom(-1))}
        </div>
      </>
    )
  }

  private renderNarrow() {
    const { finder, hasNoMap } = this.locator
    return (
      <>
        <div class="store-picker-top">
          <button type="button" class="open-search pm-float" onClick={this.openSearch}>
            <i class="fa fa-search" />
            <span>{finder.text || 'Search store or address...'}</span>
          </button>
          {this.renderTypes()}
          {this.renderLocateButton()}
          {this.isWithoutStores && !hasNoMap && (
            <div class="store-picker-news pm-float">{this.renderList()}</div>
          )}
        </div>
        {hasNoMap && <div class="store-list-panel">{this.renderList()}</div>}
        {finder.selected && (
          <MerchantCardDragger>{toggle => this.renderCard(toggle)}</MerchantCardDragger>
        )}
      </>
    )
  }

  render() {
    const { hasStarted, hasNoMap, map } = this.locator
    const isWide = this.wideWindow.matches
    return (
      <div class={`store-picker ${isWide ? 'is-wide' : ''} ${hasNoMap ? 'has-no-map' : ''}`}>
        {(!hasStarted || !(map || hasNoMap)) && (
          <div class="store-picker-start" role="status" aria-label="Loading">
            <SpinnerIcon />
          </div>
        )}
        {hasStarted && (isWide ? this.renderWide() : this.renderNarrow())}
        {/* The map is last, so that by keyboard shoppers reach the search before all the pins. */}
        <div class="pm-stage">
          <div ref={this.element} id="store-picker-map" />
        </div>
        <p class="pm-unseen" aria-live="polite">
          {this.tappedStore}
        </p>
      </div>
    )
  }
}

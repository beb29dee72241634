import { Component, type ComponentType, createRef } from 'preact'
import { modals } from '../../common/modal-service'
import { recoverFocus } from '../../pieces/recover-focus'
import { Spinner } from '../../pieces/spinner'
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
  /** False without a header above it: then the page around it may have to be scrolled. */
  hasHeader?: boolean
  /** Selected among the stores of a list, also when it becomes another one. */
  currentMerchantId?: string
  markers?: PinTemplates
  /** The bottles that a store has of what is looked for, to be bought there. */
  Shelf: ComponentType<StoreShelfProps>
  /** The shopper has decided for a store, on its card or by two taps on its pin. */
  onSelect?(store: ListedStore): void
}

const COLUMN = 392
const ROOM = 64
const CARD = 142
/** From here on there is room for notes below the pins. */
const CLOSE = 13

/** Finds stores around a place. To be keyed by what is looked for. */
export class StorePicker extends Component<StorePickerProps> {
  private readonly element = createRef<HTMLDivElement>()
  private readonly panel = createRef<HTMLDivElement>()
  /** Search, list and card are one column over the map there; on phones they take turns. */
  private readonly wideWindow = matchMedia('(min-width: 801px)')
  /** What the column shows below the search, once she has chosen that. */
  private chosenColumn?: 'list' | 'card' | 'nothing'
  /** Said aloud, because the focus stays on the map. */
  private tapped?: string
  private readonly locator = new Locator(this.props.query, {
    isGreedy: this.props.hasHeader !== false,
    covered: () =>
      this.wideWindow.matches
        ? { left: this.column === 'nothing' ? 0 : COLUMN, top: ROOM }
        : { top: 2 * ROOM, bottom: CARD },
    onPin: ({ name }) => {
      this.chosenColumn = 'card'
      this.tapped = name
    },
    onSelect: store => this.props.onSelect?.(store),
  })

  override componentDidMount() {
    this.wideWindow.addEventListener('change', refresh)
    this.locator.finder.currentId = this.props.currentMerchantId
    void this.locator.begin(this.element.current!)
  }

  override componentDidUpdate({ currentMerchantId: before }: StorePickerProps) {
    const { finder, map } = this.locator
    const { currentMerchantId } = this.props
    if (currentMerchantId !== before) this.locator.setCurrent(currentMerchantId)
    // The row that led to the card is gone.
    if (this.column === 'card') recoverFocus(this.panel.current)
    map?.show({
      stores: finder.merchants ?? [],
      selected: finder.selected,
      isChoice: finder.isChoice,
      hasNotes: !finder.isChoice && (map.view.area?.zoom ?? 0) > CLOSE,
      templates: this.props.markers,
    })
  }

  override componentWillUnmount() {
    this.wideWindow.removeEventListener('change', refresh)
    this.locator.end()
  }

  private readonly lookAt = (store: ListedStore) => {
    this.chosenColumn = 'card'
    this.locator.showStore(store)
    modals().hide()
  }

  /** A map without stores does not tell why there are none. */
  private get isWithoutStores() {
    const { merchants, failure } = this.locator.finder
    return Boolean(failure) || merchants?.length === 0
  }

  private get column() {
    const isNeeded = this.locator.hasNoMap || this.isWithoutStores
    return this.chosenColumn ?? (isNeeded ? 'list' : 'nothing')
  }

  private search() {
    const { locator } = this
    return (
      <SearchAutoComplete
        text={locator.finder.text}
        suggestStores={text => locator.finder.suggest(text)}
        onPlace={place => {
          locator.showPlace(place)
          modals().hide()
        }}
        onMerchant={this.lookAt}
        onSearch={text => {
          if (text) this.chosenColumn = 'list'
          void locator.search(text)
        }}
      />
    )
  }

  private list() {
    const { finder, find } = this.locator
    return (
      <MerchantList
        merchants={finder.merchants}
        isLoading={finder.isFinding}
        failure={finder.failure}
        onRetry={find}
        noneText="Sorry, your search did not match any of our stores."
        item={store => (
          <MerchantSearchItem
            merchant={store}
            searchTerm={finder.text}
            isSelected={sameId(store.id, finder.selected?.id)}
            onSelect={() => this.lookAt(store)}
          />
        )}
      />
    )
  }

  private card(toggle?: MerchantCardProps['toggle']) {
    const { Shelf, onSelect } = this.props
    const { selected, isChoice } = this.locator.finder
    if (!selected) return null
    return (
      <MerchantCardFull
        key={selected.track_by_value}
        merchant={selected}
        toggle={toggle}
        onSelectStore={
          isChoice && onSelect ? () => this.locator.chooseFromCard(selected) : undefined
        }
      >
        {selected.available_products?.length ? <Shelf store={selected} /> : null}
      </MerchantCardFull>
    )
  }

  /** The search of a phone has the whole screen. */
  private readonly openSearch = () => {
    const { locator } = this
    openStoreSearch({
      search: () => this.search(),
      list: () => this.list(),
      onShowOnMap: () => locator.showFound(),
      onClose: () => locator.clearSearch(),
    })
  }

  private types() {
    const { finder } = this.locator
    if (!finder.searchesAroundPlace) return null
    return (
      <StoreTypePicker
        storeTypeMatcher={finder.types}
        onChange={types => this.locator.changeTypes(types)}
      />
    )
  }

  private mapButton(label: string, icon: string, act: () => void) {
    return (
      <button type="button" class="pm-icon-button pm-float" aria-label={label} onClick={act}>
        <i class={`fa ${icon}`} />
      </button>
    )
  }

  private locateButton() {
    const { locate } = this.locator
    return this.mapButton('Locate me', 'fa-location-arrow', locate)
  }

  private wide() {
    const { locator, column } = this
    return (
      <>
        <div class="store-picker-search">
          {this.search()}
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
              {column === 'card' ? this.card() : this.list()}
            </div>
          )}
        </div>
        {this.types()}
        <div class="map-buttons">
          {this.locateButton()}
          {locator.map && this.mapButton('Zoom in', 'fa-plus', () => locator.zoom(1))}
          {locator.map && this.mapButton('Zoom out', 'fa-minus', () => locator.zoom(-1))}
        </div>
      </>
    )
  }

  private narrow() {
    const { finder, hasNoMap } = this.locator
    return (
      <>
        <div class="store-picker-top">
          <button type="button" class="open-search pm-float" onClick={this.openSearch}>
            <i class="fa fa-search" />
            <span>{finder.text || 'Search store or address...'}</span>
          </button>
          {this.types()}
          {this.locateButton()}
          {this.isWithoutStores && !hasNoMap && (
            <div class="store-picker-news pm-float">{this.list()}</div>
          )}
        </div>
        {hasNoMap && <div class="store-list-panel">{this.list()}</div>}
        {finder.selected && (
          <MerchantCardDragger>{toggle => this.card(toggle)}</MerchantCardDragger>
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
            <Spinner />
          </div>
        )}
        {hasStarted && (isWide ? this.wide() : this.narrow())}
        {/* Last: nobody should have to pass all its pins to reach the search. */}
        <div class="pm-stage">
          <div ref={this.element} id="store-picker-map" />
        </div>
        <p class="pm-unseen" aria-live="polite">
          {this.tapped}
        </p>
      </div>
    )
  }
}

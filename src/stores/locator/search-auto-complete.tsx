import { Component, createRef } from 'preact'
import { messages } from '../../common/message-service'
import { geolocation } from '../../outside/maps/geolocation-service'
import type { GeocodedPlace, PlacePrediction } from '../../outside/maps/places'
import { highlight } from '../../pieces/highlight'
import { SuggestingField, type Suggestion } from '../../pieces/suggesting-field'
import { latestOnly } from '../../tools/latest-only'
import { runLater } from '../../view/run-later'
import { merchantTypeIcon } from '../merchant-type-icon'
import type { ListedStore } from '../stores-list'

interface SearchAutoCompleteProps {
  /** What was searched for. */
  text: string
  /** Stores that may be meant. */
  suggestStores(text: string): Promise<ListedStore[] | undefined>
  onPlace(place: GeocodedPlace): void
  onMerchant(store: ListedStore): void
  /** Enter: the text itself is meant. Without one, nothing is searched for any more. */
  onSearch(text: string): void
}

const TYPING = 300

/** A field for a street, a town, or a store's name. */
export class SearchAutoComplete extends Component<SearchAutoCompleteProps> {
  private readonly input = createRef<HTMLInputElement>()
  private readonly searches = latestOnly()
  private text = this.props.text
  private given = this.props.text
  private places: PlacePrediction[] = []
  private stores: ListedStore[] = []
  private stopTyping = () => {}

  override componentWillUnmount() {
    this.close()
  }

  private readonly type = (text: string) => {
    this.text = text
    this.close()
    if (!text.trim()) return this.props.onSearch('')
    this.stopTyping = runLater(TYPING, () => this.suggest())
  }

  /** Side by side: stores show also where no address search works. */
  private suggest() {
    const { text } = this
    const isLatest = this.searches()
    const places = geolocation()
      .getPlaces(text)
      .catch(() => [])
    const stores = this.props.suggestStores(text)
    void places.then(found => {
      if (isLatest()) this.places = found
    })
    void stores.then(found => {
      if (isLatest()) this.stores = found ?? []
    })
  }

  /** What was asked for is not wanted any more. */
  private readonly close = () => {
    this.stopTyping()
    this.searches()
    this.places = []
    this.stores = []
  }

  private readonly clear = () => {
    this.type('')
    this.input.current?.focus()
  }

  private readonly search = () => {
    this.close()
    this.props.onSearch(this.text.trim())
  }

  private async choosePlace({ description, place_id }: PlacePrediction) {
    this.close()
    this.text = description
    const isLatest = this.searches()
    try {
      const place = await geolocation().geocodePlace(place_id)
      if (isLatest()) this.props.onPlace(place)
    } catch (failure) {
      if (isLatest()) messages().error(failure)
    }
  }

  private chooseStore(store: ListedStore) {
    this.close()
    this.text = ''
    this.props.onMerchant(store)
  }

  private get suggestions(): Suggestion[] {
    const { text } = this
    return [
      ...this.places.map(place => ({
        key: place.place_id,
        icon: 'fa-map-marker',
        text: highlight(place.description, text),
        choose: () => void this.choosePlace(place),
      })),
      ...this.stores.map(store => ({
        key: store.id,
        icon: merchantTypeIcon(store),
        text: (
          <>
            {highlight(store.name, text)}{' '}
            <small>{highlight(store.address?.full_address, text)}</small>
          </>
        ),
        choose: () => this.chooseStore(store),
      })),
    ]
  }

  render({ text }: SearchAutoCompleteProps) {
    if (text !== this.given) {
      this.given = text
      // A store that was chosen elsewhere ends the search, but not what she is typing.
      if (this.input.current !== document.activeElement) this.text = text
    }
    return (
      <div class="search-auto-complete">
        <span id="store-picker-search-name" hidden>
          Search store or address
        </span>
        <SuggestingField
          inputRef={this.input}
          label="Search store or address..."
          aria-label="store-picker-search"
          aria-labelledby="store-picker-search-name"
          enterkeyhint="search"
          data-autofocus
          text={this.text}
          suggestions={this.suggestions}
          onText={this.type}
          onDismiss={this.close}
          onEnter={this.search}
        />
        <i class="fa fa-search" />
        {this.text && (
          <button type="button" class="pm-icon-button" aria-label="Clear" onClick={this.clear}>
            <i class="fa fa-times" />
          </button>
        )}
      </div>
    )
  }
}

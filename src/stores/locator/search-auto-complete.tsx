/*
 * Turns typing into suggestions, and a choice or Enter into a call to the parent. Each change of
 * the text drops the old suggestions and starts a pause, after which places and stores load side
 * by side. Choosing a place needs one more request for its position before the parent hears of it.
 * Suggestions and that request share `latestSearch`, so whatever the shopper does next makes late
 * answers of both ineffective.
 */
import { Component, createRef } from 'preact'
import { messages } from '../../common/message-service'
import { geolocation } from '../../outside/maps/geolocation-service'
import type { GeocodedPlace, PlacePrediction } from '../../outside/maps/places'
import { highlight } from '../../pieces/highlight'
import { SuggestingField, type Suggestion } from '../../pieces/suggesting-field'
import { LatestOnly } from '../../tools/latest-only'
import { runLater } from '../../view/run-later'
import { merchantTypeIcon } from '../merchant-type-icon'
import type { ListedStore } from '../stores-list'

interface SearchAutoCompleteProps {
  text: string
  /** Loads stores that match a text. */
  suggestStores(text: string): Promise<ListedStore[] | undefined>
  onPlaceChosen(place: GeocodedPlace): void
  onStoreChosen(store: ListedStore): void
  /** Called with the text on Enter, and with an empty text when the shopper clears the field. */
  onSearch(text: string): void
}

/** Suggestions load after this pause in typing. */
const TYPING_PAUSE_MS = 300

/** The search field for stores and places, with suggestions. */
export class SearchAutoComplete extends Component<SearchAutoCompleteProps> {
  private readonly input = createRef<HTMLInputElement>()
  private readonly latestSearch = new LatestOnly()
  private text = this.props.text
  /**
   * Compared with the prop instead of `text`, which changes with typing. If the prop stays "bar"
   * while the shopper types "barolo", rendering again doesn't undo the typing.
   */
  private lastTextProp = this.props.text
  private places: PlacePrediction[] = []
  private stores: ListedStore[] = []
  private cancelSuggestions = () => {}

  /**
   * Also keeps a place that is still being geocoded from reaching `onPlaceChosen` after the field
   * is gone.
   */
  override componentWillUnmount() {
    this.close()
  }

  private readonly changeText = (text: string) => {
    this.text = text
    // Has to come before the new timer starts, as it cancels the one in `cancelSuggestions`. Three
    // letters typed 100 ms apart thus lead to one request, 300 ms after the last.
    this.close()
    // Spaces alone count as empty: the parent hears of it at once, without the pause, and nothing
    // is suggested.
    if (!text.trim()) return this.props.onSearch('')
    this.cancelSuggestions = runLater(TYPING_PAUSE_MS, () => this.suggest())
  }

  /** Loads places and stores independently, so that stores show even if the search for places fails. */
  private suggest() {
    const { text } = this
    const isLatest = this.latestSearch.start()
    const places = geolocation()
      .getPlaces(text)
      .catch(() => [])
    const stores = this.props.suggestStores(text)
    void places.then(found => {
      if (isLatest()) this.places = found
    })
    // An undefined answer counts as no stores, so `suggestions` can rely on an array.
    void stores.then(found => {
      if (isLatest()) this.stores = found ?? []
    })
  }

  /** Removes the suggestions, and ignores those that are still loading. */
  private readonly close = () => {
    this.cancelSuggestions()
    this.latestSearch.ignorePending()
    this.places = []
    this.stores = []
  }

  private readonly clear = () => {
    // Goes through `changeText`, so that the parent gets the empty search too.
    this.changeText('')
    this.input.current?.focus()
  }

  private readonly search = () => {
    // Enter may come during the pause or while suggestions load. Without this, they would open
    // over the results.
    this.close()
    this.props.onSearch(this.text.trim())
  }

  private async choosePlace({ description, place_id }: PlacePrediction) {
    // Must precede `start`, or it would make this method's own request outdated.
    this.close()
    this.text = description
    const isLatest = this.latestSearch.start()
    try {
      const place = await geolocation().geocodePlace(place_id)
      if (isLatest()) this.props.onPlaceChosen(place)
    } catch (failure) {
      // An error matters just as long as its request does: if the shopper has typed on, no message
      // opens.
      if (isLatest()) messages().failure(failure)
    }
  }

  private chooseStore(store: ListedStore) {
    this.close()
    // The field becomes empty without a call of `onSearch`. The parent learns of the choice from
    // `onStoreChosen` alone.
    this.text = ''
    this.props.onStoreChosen(store)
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
    if (text !== this.lastTextProp) {
      // Remembered even while the field has the focus. A text that arrives then is skipped for
      // good, not shown later when the focus leaves.
      this.lastTextProp = text
      // Another part of the page has set a new search text. The field shows it, unless the shopper is typing.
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
          onText={this.changeText}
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

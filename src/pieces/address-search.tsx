import { Component, type InputHTMLAttributes } from 'preact'
import { failureText } from '../client/failure-text'
import {
  findPlace,
  type GeocodedPlace,
  isUnknownPlace,
  type PlaceFilter,
  type PlacePrediction,
  predictPlaces,
} from '../outside/maps/places'
import { LatestOnly } from '../tools/latest-only'
import { runLater } from '../view/run-later'
import { SuggestingField } from './suggesting-field'

interface AddressSearchProps extends Omit<InputHTMLAttributes, 'label' | 'value' | 'ref'> {
  /** The field's name, which shows in the field while it is empty. */
  label: string
  value?: string
  /** Which places the field suggests. Without a filter: addresses in all countries, and businesses. */
  placeFilter?: PlaceFilter
  onPlaceChosen(place: GeocodedPlace): void
  /** The accessible name of a button that does the same as Enter. Without this name there is no button. */
  submitLabel?: string
  /** Called when the search service fails, so that the page can offer another way to enter an address. */
  onSearchFailed?(): void
}

/** In ms: how long the shopper must stop typing before the search starts. */
const TYPING_PAUSE_MS = 200

/** A field for an address, with suggestions below it from the maps service. */
export class AddressSearch extends Component<AddressSearchProps> {
  private readonly latestRequest = new LatestOnly()
  private text = this.props.value ?? ''
  /** The text of the place that the shopper has chosen last. */
  private chosenText = this.text
  /** The text for which `predictions` were found. */
  private searchedText = this.text
  private predictions: PlacePrediction[] = []
  private failure?: string
  private cancelSearch = () => {}

  override componentWillUnmount() {
    this.cancelSearch()
    this.latestRequest.ignorePending()
  }

  private handleTyping(text: string) {
    this.text = text
    this.cancelSearch()
    this.cancelSearch = runLater(TYPING_PAUSE_MS, () => this.loadSuggestions())
  }

  private async loadSuggestions() {
    const isLatest = this.latestRequest.start()
    try {
      const { text } = this
      const predictions = await predictPlaces(text, this.props.placeFilter)
      if (!isLatest()) return
      this.searchedText = text
      this.showResult(predictions)
    } catch (reason) {
      if (isLatest()) this.showFailure(reason)
    }
  }

  private showFailure(reason: unknown) {
    this.showResult([], failureText(reason))
    if (!isUnknownPlace(reason)) this.props.onSearchFailed?.()
  }

  private showResult(predictions: PlacePrediction[], failure?: string) {
    this.predictions = predictions
    this.failure = failure
  }

  /**
   * Searches for the typed text and chooses the first place. Needed if the shopper presses Enter before the
   * suggestions have loaded.
   */
  private readonly searchAndChoose = async () => {
    if (!this.text.trim()) return
    this.cancelSearch()
    await this.loadSuggestions()
    const [first] = this.predictions
    if (this.searchedText !== this.text || this.failure) return
    if (first) await this.choose(first)
    else this.showResult([], 'We could not find this address.')
  }

  /** Returns false to leave the key to the form around the field. */
  private onEnter() {
    const { text, searchedText, chosenText, predictions } = this
    const [first] = predictions
    // The suggestions may still belong to an earlier text.
    if (first && searchedText === text) void this.choose(first)
    else if (!this.props.submitLabel && (text === chosenText || !text.trim())) return false
    else void this.searchAndChoose()
    return true
  }

  private async choose({ description, place_id }: PlacePrediction) {
    this.cancelSearch()
    const isLatest = this.latestRequest.start()
    this.text = this.searchedText = this.chosenText = description
    this.showResult([])
    try {
      const place = await findPlace({ placeId: place_id })
      if (isLatest()) this.props.onPlaceChosen(place)
    } catch (reason) {
      if (isLatest()) this.showFailure(reason)
    }
  }

  render(props: AddressSearchProps) {
    const { label, value, placeFilter, submitLabel, onPlaceChosen, onSearchFailed, ...attributes } =
      props
    const { failure, predictions } = this
    return (
      <div class="pm-field address-search">
        <SuggestingField
          {...attributes}
          label={label}
          text={this.text}
          aria-invalid={Boolean(failure)}
          suggestions={predictions.map(prediction => ({
            key: prediction.place_id,
            icon: 'fa-map-marker',
            text: <PlaceName place={prediction} />,
            choose: () => void this.choose(prediction),
          }))}
          onText={text => this.handleTyping(text)}
          onDismiss={() => this.showResult([])}
          onEnter={() => this.onEnter()}
        />
        {submitLabel && (
          <button
            type="button"
            class="pm-icon-button"
            aria-label={submitLabel}
            onClick={this.searchAndChoose}
          >
            <i class="fa fa-arrow-right" />
          </button>
        )}
        {failure && (
          <p class="validation-errors" role="alert">
            {failure}
          </p>
        )}
      </div>
    )
  }
}

/** The street, and the town in a smaller font. All stores are in the USA, so "USA" is left out. */
function PlaceName({ place }: { place: PlacePrediction }) {
  const { main_text, secondary_text = '' } = place.structured_formatting
  const where = secondary_text.replace(/(, |^)USA$/, '')
  return (
    <>
      {main_text}
      {where && (
        <>
          , <small>{where}</small>
        </>
      )}
    </>
  )
}

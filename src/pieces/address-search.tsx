import { Component, type InputHTMLAttributes } from 'preact'
import { failureText } from '../client/failure-text'
import {
  findPlace,
  type GeocodedPlace,
  isUnknownPlace,
  type PlaceLimits,
  type PlacePrediction,
  predictPlaces,
} from '../outside/maps/places'
import { latestOnly } from '../tools/latest-only'
import { runLater } from '../view/run-later'
import { SuggestingField } from './suggesting-field'

interface AddressSearchProps extends Omit<InputHTMLAttributes, 'label' | 'value'> {
  /** What the field is called; it stands in it while it is empty. */
  label: string
  value?: string
  /** Without any, addresses in all countries are offered, and businesses. */
  limits?: PlaceLimits
  /** The place that was chosen among those offered. */
  onPlace(place: GeocodedPlace): void
  /** For those who can't see it: a button behind the text that does what Enter does. */
  goOnLabel?: string
  /** Told when the search does not work, so that there may be another way. */
  onLost?(): void
}

const TYPING = 200

/** A field for an address, with the places that are meant below it. */
export class AddressSearch extends Component<AddressSearchProps> {
  private readonly requests = latestOnly()
  private text = this.props.value ?? ''
  /** The text of the place that is taken. */
  private taken = this.text
  /** For which text places were offered last. */
  private asked = this.text
  private offered: PlacePrediction[] = []
  private failure?: string
  private stopTyping = () => {}

  override componentWillUnmount() {
    this.stopTyping()
    this.requests()
  }

  private type(text: string) {
    this.text = text
    this.stopTyping()
    this.stopTyping = runLater(TYPING, () => this.predict())
  }

  private async predict() {
    const isLatest = this.requests()
    try {
      const { text } = this
      const offered = await predictPlaces(text, this.props.limits)
      if (!isLatest()) return
      this.asked = text
      this.show(offered)
    } catch (reason) {
      if (isLatest()) this.fail(reason)
    }
  }

  private fail(reason: unknown) {
    this.show([], failureText(reason))
    if (!isUnknownPlace(reason)) this.props.onLost?.()
  }

  private show(offered: PlacePrediction[], failure?: string) {
    this.offered = offered
    this.failure = failure
  }

  /** Enter came before its places: what is typed is meant, and not what was typed before. */
  private readonly takeFirst = async () => {
    if (!this.text.trim()) return
    this.stopTyping()
    await this.predict()
    const [first] = this.offered
    if (this.asked !== this.text || this.failure) return
    if (first) await this.choose(first)
    else this.show([], 'We could not find this address.')
  }

  /** She may press it before the field is drawn with what she has typed last. */
  private enter() {
    const { text, asked, taken, offered } = this
    const [first] = offered
    if (first && asked === text) void this.choose(first)
    else if (!this.props.goOnLabel && (text === taken || !text.trim())) return false
    else void this.takeFirst()
    return true
  }

  private async choose({ description, place_id }: PlacePrediction) {
    this.stopTyping()
    const isLatest = this.requests()
    this.text = this.asked = this.taken = description
    this.show([])
    try {
      const place = await findPlace({ placeId: place_id })
      if (isLatest()) this.props.onPlace(place)
    } catch (reason) {
      if (isLatest()) this.fail(reason)
    }
  }

  render(props: AddressSearchProps) {
    const { label, value, limits, goOnLabel, onPlace, onLost, ...attributes } = props
    const { failure, offered } = this
    return (
      <div class="pm-field address-search">
        <SuggestingField
          {...attributes}
          label={label}
          text={this.text}
          aria-invalid={Boolean(failure)}
          suggestions={offered.map(prediction => ({
            key: prediction.place_id,
            icon: 'fa-map-marker',
            text: <PlaceName place={prediction} />,
            choose: () => void this.choose(prediction),
          }))}
          onText={text => this.type(text)}
          onDismiss={() => this.show([])}
          onEnter={() => this.enter()}
        />
        {goOnLabel && (
          <button
            type="button"
            class="pm-icon-button"
            aria-label={goOnLabel}
            onClick={this.takeFirst}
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

/** The street first: it tells places apart. The shops' own country goes without saying. */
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

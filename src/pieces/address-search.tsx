import { Component, type InputHTMLAttributes } from 'preact'
import { wordsFor } from '../client/words-for'
import {
  findPlace,
  isUnknownPlace,
  type Place,
  type PlacePrediction,
  predictPlaces,
} from '../outside/maps/places'
import { latest } from '../tools/latest'
import { later } from '../view/later'

interface AddressSearchProps extends Omit<InputHTMLAttributes, 'label' | 'value'> {
  /** What the field is called; it stands in it while it is empty. */
  label: string
  value?: string
  /** The place that was chosen among those offered. */
  onPlace(place: Place): void
  /** Told when the search does not work, so that there may be another way. */
  onLost?(): void
}

const TYPING = 200

let fields = 0

/** A field for an address, with the places that are meant below it. */
export class AddressSearch extends Component<AddressSearchProps> {
  private readonly id = `pm-addresses-${++fields}`
  private readonly requests = latest()
  private text = this.props.value ?? ''
  private offered: PlacePrediction[] = []
  private marked = -1
  private hasFocus = false
  private failure?: string
  private stopTyping = () => {}

  override componentWillUnmount() {
    this.stopTyping()
    this.requests()
  }

  private type(text: string) {
    this.text = text
    this.stopTyping()
    this.stopTyping = later(TYPING, () => this.predict())
  }

  private async predict() {
    const isLatest = this.requests()
    try {
      const offered = await predictPlaces(this.text, { country: 'US' })
      if (isLatest()) this.show(offered)
    } catch (reason) {
      if (isLatest()) this.fail(reason)
    }
  }

  private fail(reason: unknown) {
    this.show([], wordsFor(reason))
    if (!isUnknownPlace(reason)) this.props.onLost?.()
  }

  private show(offered: PlacePrediction[], failure?: string) {
    this.offered = offered
    this.failure = failure
    this.marked = -1
  }

  private async choose({ description, place_id }: PlacePrediction) {
    this.stopTyping()
    const isLatest = this.requests()
    this.text = description
    this.show([])
    try {
      const place = await findPlace({ placeId: place_id })
      if (isLatest()) this.props.onPlace(place)
    } catch (reason) {
      if (isLatest()) this.fail(reason)
    }
  }

  private onKey(event: KeyboardEvent) {
    const { offered } = this
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
    if (!offered.length) return
    if (step) this.marked = (this.marked + step + offered.length) % offered.length
    else if (event.key === 'Enter') this.choose(offered[Math.max(this.marked, 0)]!)
    else if (event.key === 'Escape') this.show([])
    else return
    event.preventDefault()
  }

  render({ label, value, onPlace, onLost, ...attributes }: AddressSearchProps) {
    const { id, offered, marked, failure } = this
    // What comes after she has gone on would cover the next fields.
    const isOpen = this.hasFocus && offered.length > 0
    return (
      <div class="pm-field address-search">
        <input
          aria-label={label}
          {...attributes}
          class="pm-input"
          type="text"
          role="combobox"
          aria-expanded={isOpen}
          aria-controls={id}
          aria-activedescendant={marked < 0 ? undefined : `${id}-${marked}`}
          aria-autocomplete="list"
          aria-invalid={Boolean(failure)}
          autocomplete="off"
          placeholder={label}
          value={this.text}
          onInput={event => this.type(event.currentTarget.value)}
          onKeyDown={event => this.onKey(event)}
          onFocus={() => {
            this.hasFocus = true
          }}
          onBlur={() => {
            this.hasFocus = false
            this.marked = -1
          }}
        />
        <div id={id} class="address-list" role="listbox" aria-label={label} hidden={!isOpen}>
          {offered.map((prediction, position) => (
            <button
              key={prediction.place_id}
              id={`${id}-${position}`}
              type="button"
              role="option"
              tabIndex={-1}
              aria-selected={position === marked}
              // The field keeps the focus, or the list would be gone before the click.
              onMouseDown={event => event.preventDefault()}
              onClick={() => this.choose(prediction)}
            >
              <i class="fa fa-map-marker fa-small" />
              <PlaceName description={prediction.description} />
            </button>
          ))}
        </div>
        {failure && (
          <p class="validation-errors" role="alert">
            {failure}
          </p>
        )}
      </div>
    )
  }
}

/** The street first: it tells places apart. All of them are in one country, which goes without saying. */
function PlaceName({ description }: { description: string }) {
  const [, street, rest] = /^([^,]*)(.*?)(, USA)?$/.exec(description) ?? []
  return (
    <span>
      {street}
      <small>{rest}</small>
    </span>
  )
}

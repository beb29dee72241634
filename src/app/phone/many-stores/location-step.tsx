/*
 * Turns a zip code, an address or the phone's position into one address string and hands it to the
 * parent through `onAddress`. The zip code form and the position button both run through
 * `searchAndSubmit`, which shares one `latestSearch`, so a newer search makes the older one's
 * answer count for nothing. A place chosen in `AddressSearch` skips that path and goes straight to
 * `submitPlace`, where all three ways meet. Nothing is kept after the step closes, since
 * unmounting drops a search that is still open.
 */
import { Component } from 'preact'
import { messages } from '../../../common/message-service'
import { geolocation } from '../../../outside/maps/geolocation-service'
import type { GeocodedPlace } from '../../../outside/maps/places'
import { AddressSearch } from '../../../pieces/address-search'
import { SpinnerIcon } from '../../../pieces/spinner'
import { LatestOnly } from '../../../tools/latest-only'
import { waitAtMost } from '../../../tools/wait-at-most'

interface LocationStepProps {
  /**
   * Gets a non-empty address, because `submitPlace` checks it before the call.
   */
  onAddress(address: string): void
  onSkip(): void
}

/** If the shopper ignores the browser's question for their position, the browser never answers. */
const LOCATION_TIMEOUT_MS = 15_000

/** Asks for the shopper's zip code, address or position. */
export class LocationStep extends Component<LocationStepProps> {
  private zipcode = ''
  /** The search that is running: for the typed zip code, or for the phone's position. */
  private runningSearch?: 'zipcode' | 'position'
  private readonly latestSearch = new LatestOnly()

  override componentWillUnmount() {
    // Without this, an answer that arrives after the shopper has left the step would still call
    // `onAddress` and move them to the next question, or show an error on another screen.
    this.latestSearch.ignorePending()
  }

  /** Some places on the map have no address: the shopper then sees an error. */
  private readonly submitPlace = ({ stringAddress }: Pick<GeocodedPlace, 'stringAddress'>) => {
    if (stringAddress) this.props.onAddress(stringAddress)
    else messages().error('Please enter your address')
  }

  private async searchAndSubmit(
    by: 'zipcode' | 'position',
    search: () => Promise<Pick<GeocodedPlace, 'stringAddress'>>,
  ) {
    const isLatest = this.latestSearch.start()
    this.runningSearch = by
    // The limit holds for both kinds of search, though it is the position question that can stay
    // open for good.
    const place = await waitAtMost(LOCATION_TIMEOUT_MS, search())
    // An outdated search must stop before the next line. If the shopper submits a zip code and
    // then taps "Use My Location", `runningSearch` is 'position', and the late zip code answer
    // must not clear that spinner.
    if (!isLatest()) return
    this.runningSearch = undefined
    // No place at all gives the message below, while a place without an address gets the other
    // message, from `submitPlace`.
    if (place) this.submitPlace(place)
    else messages().error("Can't add your address.")
  }

  private readonly submitZipcode = () => {
    // " 10007 " is searched as "10007", and an input of spaces alone starts no search and shows no
    // message. Letters are accepted too, as `inputMode` only picks the keyboard.
    const address = this.zipcode.trim()
    if (address) void this.searchAndSubmit('zipcode', () => geolocation().geocodeAddress(address))
  }

  render({ onSkip }: LocationStepProps) {
    const { zipcode, runningSearch } = this
    return (
      <>
        <div class="pm-content multistore">
          <div>
            <h1>Your location</h1>
            <p class="pm-note">This will help us find the nearest store to you</p>
          </div>
          <form
            class="location-field"
            onSubmit={event => {
              // Stops the browser from sending the form itself, which would load the page anew.
              // The Enter key and the arrow button both arrive here.
              event.preventDefault()
              this.submitZipcode()
            }}
          >
            <label for="multistore-zipcode">Enter your zip code</label>
            <div class="pm-field address-search">
              <input
                id="multistore-zipcode"
                class="pm-input"
                inputMode="numeric"
                autocomplete="postal-code"
                enterkeyhint="go"
                placeholder="e.g. 10007"
                value={zipcode}
                onInput={event => {
                  this.zipcode = event.currentTarget.value
                }}
              />
              <button type="submit" class="pm-icon-button" aria-label="Go on with this zip code">
                {runningSearch === 'zipcode' ? <SpinnerIcon /> : <i class="fa fa-arrow-right" />}
              </button>
            </div>
          </form>
          <div class="location-field">
            <label for="multistore-address">Enter your address</label>
            <AddressSearch
              id="multistore-address"
              label="Enter your address"
              placeholder="e.g 250 greenwich st"
              enterkeyhint="go"
              submitLabel="Go on with this address"
              onPlaceChosen={this.submitPlace}
            />
          </div>
          <p class="hr-sect">Or</p>
          <button
            type="button"
            class="button-pellmora-alt"
            aria-busy={runningSearch === 'position'}
            onClick={() => void this.searchAndSubmit('position', () => geolocation().fetchAll())}
          >
            {runningSearch === 'position' ? <SpinnerIcon /> : <i class="fa fa-location-arrow" />}{' '}
            Use My Location
          </button>
        </div>
        <button type="button" class="multistore-skip" onClick={onSkip}>
          Skip <small>Show me all the stores</small>
        </button>
      </>
    )
  }
}

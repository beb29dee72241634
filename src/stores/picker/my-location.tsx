/*
 * Lets a shopper give a place either by entering an address or through the browser's position,
 * then shows that place in full until they want another. Both ways end in the same setter, which
 * stores the place and hands it to the parent. A position request can still be running when an
 * address is chosen, so a shared guard lets the late answer be dropped.
 */
import { Component } from 'preact'
import { messages } from '../../common/message-service'
import { geolocation } from '../../outside/maps/geolocation-service'
import { ADDRESSES_ONLY, type GeocodedPlace } from '../../outside/maps/places'
import { AddressSearch } from '../../pieces/address-search'
import { SpinnerIcon } from '../../pieces/spinner'
import { LatestOnly } from '../../tools/latest-only'
import { waitAtMost } from '../../tools/wait-at-most'
import { NOT_LOCATED } from '../locate-shopper'

/**
 * The browser asks whether the page may know the position, and waits for ever if the shopper doesn't answer.
 */
const LOCATION_TIMEOUT_MS = 15_000

interface MyLocationProps {
  onLocationReceived(location: GeocodedPlace): void
}

/** Asks where the shopper is, and then shows the place. */
export class MyLocation extends Component<MyLocationProps> {
  private location?: GeocodedPlace
  private isLocating = false

  private readonly latestSearch = new LatestOnly()

  /**
   * Without this, a position that arrives after removal would still reach the parent's callback.
   */
  override componentWillUnmount() {
    this.latestSearch.ignorePending()
  }

  private readonly setLocation = (location: GeocodedPlace) => {
    // Drops a position request that is still running, so it can't overwrite an address chosen
    // meanwhile.
    this.latestSearch.ignorePending()
    this.isLocating = false
    this.location = location
    this.props.onLocationReceived(location)
  }

  /** Asks the browser for the position. If the shopper enters an address meanwhile, the address counts. */
  private readonly locate = async () => {
    const isLatest = this.latestSearch.start()
    this.isLocating = true
    const location = await waitAtMost(LOCATION_TIMEOUT_MS, geolocation().fetchAll())
    // A dropped request must not touch `isLocating`: `setLocation` has already cleared it if an
    // address was chosen.
    if (!isLatest()) return
    this.isLocating = false
    if (location) this.setLocation(location)
    else messages().error(NOT_LOCATED)
  }

  render() {
    const { location, isLocating } = this
    if (location)
      return (
        <section class="my-location">
          <h3>Your Location</h3>
          <p translate={false}>{location.stringAddress}</p>
          <button
            type="button"
            class="pm-clear-button"
            onClick={() => {
              // Only the display returns to the search form. The parent isn't told, and keeps the
              // previous place until a new one is received.
              this.location = undefined
            }}
          >
            Change Location
          </button>
        </section>
      )
    return (
      <section class="my-location">
        <h3>Enter an address to find the closest store</h3>
        <AddressSearch
          label="Enter your address"
          placeFilter={ADDRESSES_ONLY}
          onPlaceChosen={this.setLocation}
        />
        <button type="button" class="pm-clear-button" aria-busy={isLocating} onClick={this.locate}>
          {isLocating ? <SpinnerIcon /> : <i class="fa fa-location-arrow fa-small" />}
          Use my current location
        </button>
      </section>
    )
  }
}

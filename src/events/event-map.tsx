/*
 * Looks up an address and draws a map with a pin there. Mounting and each change of the address
 * start `show()`, which hides the container until the place is found. `latestSearch` is shared by
 * these runs, so an answer for an earlier address is dropped.
 */
import { Component, createRef } from 'preact'
import { openMap } from '../outside/maps/map-view'
import { findPlace } from '../outside/maps/places'
import { pinIcon } from '../stores/locator/store-pins'
import { mapStyles } from '../stores/map-styles'
import { LatestOnly } from '../tools/latest-only'

const TOWN_ZOOM = 12

/** A map with the place of an event. The map stays hidden if the address isn't found. */
export class EventMap extends Component<{ address: string }> {
  private readonly element = createRef<HTMLDivElement>()
  private readonly latestSearch = new LatestOnly()

  override componentDidMount() {
    void this.show()
  }

  /**
   * The parameter holds the previous props. Other redraws with the same address don't repeat the
   * search.
   */
  override componentDidUpdate({ address }: { address: string }) {
    if (address !== this.props.address) void this.show()
  }

  override componentWillUnmount() {
    this.latestSearch.ignorePending()
  }

  private async show() {
    const { address } = this.props
    const container = this.element.current!
    const isLatest = this.latestSearch.start()
    container.hidden = true
    try {
      const { lat, lng } = await findPlace({ address })
      if (!isLatest()) return
      // The element has to be visible before the map is created, because the map measures it.
      container.hidden = false
      // Each run gets a fresh element, so a map that opens late for an old address draws into a
      // replaced one.
      const element = document.createElement('div')
      container.replaceChildren(element)
      const map = await openMap(element, {
        center: { lat, lng },
        zoom: TOWN_ZOOM,
        gestureHandling: 'cooperative',
        zoomControl: true,
        scaleControl: true,
        styles: [...mapStyles],
      })
      const icon = pinIcon({}, { isSelected: true, canBuyHere: true })
      map.addMarker({ position: { lat, lng }, title: address, icon })
    } catch (failure) {
      // An outdated search that fails mustn't hide the newer map.
      if (isLatest()) container.hidden = true
      console.error("Can't get map data", failure)
    }
  }

  /**
   * `hidden` never changes between renders, so Preact leaves alone what `show()` sets on the
   * element.
   */
  render() {
    return <div ref={this.element} class="event-map" hidden />
  }
}

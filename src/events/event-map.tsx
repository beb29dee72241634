import { Component, createRef } from 'preact'
import { openMap } from '../outside/maps/map-view'
import { findPlace } from '../outside/maps/places'
import { pinIcon } from '../stores/locator/store-pins'
import { mapStyles } from '../stores/map-styles'
import { latestOnly } from '../tools/latest-only'

const STREETS = 12

/** Where an event is. For an address that nobody finds there is no map. */
export class EventMap extends Component<{ address: string }> {
  private readonly element = createRef<HTMLDivElement>()
  private readonly searches = latestOnly()

  override componentDidMount() {
    void this.show()
  }

  override componentDidUpdate({ address }: { address: string }) {
    if (address !== this.props.address) void this.show()
  }

  override componentWillUnmount() {
    this.searches()
  }

  private async show() {
    const { address } = this.props
    const place = this.element.current!
    const isLatest = this.searches()
    place.hidden = true
    try {
      const { lat, lng } = await findPlace({ address })
      if (!isLatest()) return
      // The map measures its place when it is made.
      place.hidden = false
      const element = document.createElement('div')
      place.replaceChildren(element)
      const map = await openMap(element, {
        center: { lat, lng },
        zoom: STREETS,
        zoomControl: true,
        scaleControl: true,
        styles: [...mapStyles],
      })
      const icon = pinIcon({}, { isCurrent: true, canSelect: true })
      map.addMarker({ position: { lat, lng }, title: address, icon })
    } catch (failure) {
      if (isLatest()) place.hidden = true
      console.error("Can't get map data", failure)
    }
  }

  render() {
    return <div ref={this.element} class="event-map" hidden />
  }
}

/*
 * Draws a store's pin and its delivery areas on a map, and marks the shopper's position if it can
 * be had. Mounting starts `open`, which waits for the map and then calls `draw`; later updates
 * call `draw` again, which compares before it touches the map. Unmounting can't stop a pending
 * wait, so the code checks `isGone` after it.
 */
import { Component, createRef } from 'preact'
import { isOutermost } from '../../bridge/page/main-window'
import { call } from '../../bridge/remote-function'
import type { LatLng } from '../../bridge/remote-functions'
import { failureText } from '../../client/failure-text'
import type { DeliveryArea, MerchantRecord } from '../../client/records/merchant'
import type { MapMarker } from '../../outside/maps/map-marker'
import { type MapView, openMap } from '../../outside/maps/map-view'
import { NotLoaded } from '../../pieces/not-loaded'
import { pinIcon } from '../locator/store-pins'
import { mapColor } from '../map-color'
import { mapStyles } from '../map-styles'
import { outlineOf } from './delivery-area'

interface StoreMapProps {
  merchant: MerchantRecord
  place: LatLng
  /** Those that show. */
  areas: readonly DeliveryArea[]
}

const TOWN = 12
const HERE = '#4285F4'

/** A store on the map, with where it delivers. To be keyed by the store. */
export class StoreMap extends Component<StoreMapProps> {
  private readonly element = createRef<HTMLDivElement>()
  private map?: MapView
  private failure?: string
  /**
   * The colour and area ids of the last drawing, joined by commas. Areas count by id and order
   * alone.
   */
  private drawn = ''
  private pin?: MapMarker
  private removeAreas: (() => void)[] = []
  private isGone = false

  override componentDidMount() {
    void this.open()
  }

  override componentDidUpdate() {
    this.draw()
  }

  override componentWillUnmount() {
    this.isGone = true
  }

  /**
   * Also runs on a retry, so it first clears the old failure. Being an arrow function, it can be
   * handed over as `onRetry` without losing `this`.
   */
  private readonly open = async () => {
    this.failure = undefined
    try {
      const map = await openMap(this.element.current!, {
        center: this.props.place,
        zoom: TOWN,
        gestureHandling: 'greedy',
        zoomControl: true,
        scaleControl: true,
        styles: [...mapStyles],
      })
      // The component may have been unmounted while the map was opening.
      if (this.isGone) return
      this.map = map
      // Pin and map must both be set before `draw`, which returns early without a map and gives
      // the pin its icon.
      this.pin = map.addMarker({ position: this.props.place, title: 'home' })
      this.draw()
      // Not awaited: the store's own drawing is done by now and doesn't depend on the shopper's
      // answer.
      void this.markShopper(map)
    } catch (failure) {
      this.failure = failureText(failure)
    }
  }

  /** The store's colours may come after its map. */
  private draw() {
    const { map } = this
    const { merchant, areas } = this.props
    const color = mapColor()
    const drawn = [color, ...areas.map(({ id }) => id)].join()
    // Without a map, this returns before `drawn` is recorded; otherwise the first call after
    // opening would find nothing new and draw nothing.
    if (!map || drawn === this.drawn) return
    this.drawn = drawn
    this.pin?.change({ icon: pinIcon(merchant, { isCurrent: true, canSelect: true }) })
    // The old outlines must go first, since the next assignment replaces the only references to
    // their removers.
    for (const remove of this.removeAreas) remove()
    const look = { strokeColor: color, strokeOpacity: 0.8, strokeWeight: 2 }
    this.removeAreas = areas.map(area =>
      map.addPolygon(outlineOf(area), { ...look, fillColor: color, fillOpacity: 0.2 }),
    )
  }

  /** Only the page around us may ask the browser. Who doesn't tell sees the store all the same. */
  private async markShopper(map: MapView) {
    const position = await call('getLocation', undefined, isOutermost()).catch(() => undefined)
    if (!position?.lat || !position.lng || this.isGone) return
    map.addMarker({
      position,
      icon: {
        circle: 5,
        fillColor: HERE,
        fillOpacity: 0.7,
        strokeColor: HERE,
        strokeOpacity: 0.35,
        strokeWeight: 12,
      },
    })
  }

  /**
   * On a failure the map's element is hidden, not left out, so that a retry still finds it through
   * the ref.
   */
  render() {
    const { failure } = this
    return (
      <>
        <div ref={this.element} class="pm-stage" hidden={Boolean(failure)} />
        {failure && <NotLoaded title="The map didn’t load" reason={failure} onRetry={this.open} />}
      </>
    )
  }
}

/*
 * Opens a map around one store, then keeps its pin and delivery areas in step with the props.
 * Opening is asynchronous: until it succeeds there is no map, and drawing does nothing. Each later
 * update calls the same drawing step, which compares a key of what is on the map and stops if
 * nothing changed. The shopper's own position is added separately, and a failed opening shows a
 * message with a retry.
 */
import { Component, createRef } from 'preact'
import { isOurOutermostWindow } from '../../bridge/page/main-window'
import { call } from '../../bridge/remote-function'
import type { LatLng } from '../../bridge/remote-functions'
import { failureText } from '../../client/failure-text'
import type { DeliveryArea, MerchantRecord } from '../../client/records/merchant'
import type { MapMarker } from '../../outside/maps/map-marker'
import { type MapView, openMap } from '../../outside/maps/map-view'
import { NotLoaded } from '../../pieces/not-loaded'
import { pinIcon } from '../locator/store-pins'
import { mapMarkColor } from '../map-mark-color'
import { mapStyles } from '../map-styles'
import { outlineOf } from './delivery-area'

interface SingleStoreMapProps {
  merchant: MerchantRecord
  position: LatLng
  /** All delivery areas of the store, or only the one that the shopper has chosen. */
  areas: readonly DeliveryArea[]
}

const TOWN_ZOOM = 12
const SHOPPER_DOT_COLOR = '#4285F4'

/** A map of a single store. For another store, the parent has to set another `key`. */
export class SingleStoreMap extends Component<SingleStoreMapProps> {
  private readonly element = createRef<HTMLDivElement>()
  private map?: MapView
  private failure?: string
  /** The colour and the ids of the areas on the map. If they change, pin and areas are drawn again. */
  private drawnMarksKey = ''
  private pin?: MapMarker
  /**
   * One function per drawn area, each of which takes its outline off the map.
   */
  private areaRemovers: (() => void)[] = []
  /**
   * Tells the steps that resume after a wait that the component has gone.
   */
  private isUnmounted = false

  override componentDidMount() {
    void this.open()
  }

  override componentDidUpdate() {
    this.draw()
  }

  override componentWillUnmount() {
    this.isUnmounted = true
  }

  /**
   * An arrow function, because it is also handed over as the retry handler and must keep its
   * `this`.
   */
  private readonly open = async () => {
    this.failure = undefined
    try {
      const map = await openMap(this.element.current!, {
        center: this.props.position,
        zoom: TOWN_ZOOM,
        gestureHandling: 'cooperative',
        zoomControl: true,
        scaleControl: true,
        styles: [...mapStyles],
      })
      // The component may have been removed while the map was opening.
      if (this.isUnmounted) return
      this.map = map
      // The pin has to exist before `draw`, which gives it its icon; a later `draw` with the same
      // key would skip it.
      this.pin = map.addMarker({ position: this.props.position, title: 'home' })
      this.draw()
      // Not awaited, so a slow answer about the shopper's position holds up nothing else.
      void this.markShopper(map)
    } catch (failure) {
      this.failure = failureText(failure)
    }
  }

  private draw() {
    const { map } = this
    const { merchant, areas } = this.props
    const color = mapMarkColor()
    // With areas 4 and 7 the key is the colour followed by ",4,7"; choosing area 7 leaves only
    // ",7", so the marks are drawn again. An outline that changes under the same id isn't noticed.
    const marksKey = [color, ...areas.map(({ id }) => id)].join()
    if (!map || marksKey === this.drawnMarksKey) return
    this.drawnMarksKey = marksKey
    this.pin?.change({ icon: pinIcon(merchant, { isSelected: true, canBuyHere: true }) })
    // The old outlines go first, since the list of their removers is replaced just below.
    for (const remove of this.areaRemovers) remove()
    const style = { strokeColor: color, strokeOpacity: 0.8, strokeWeight: 2 }
    this.areaRemovers = areas.map(area =>
      map.addPolygon(outlineOf(area), { ...style, fillColor: color, fillOpacity: 0.2 }),
    )
  }

  /** Marks the shopper's position, if they allow the browser to tell it. */
  private async markShopper(map: MapView) {
    // A refusal or failure becomes undefined, so the map simply stays without the dot.
    const position = await call('getLocation', undefined, isOurOutermostWindow()).catch(
      () => undefined,
    )
    if (!position?.lat || !position.lng || this.isUnmounted) return
    map.addMarker({
      position,
      icon: {
        circle: 5,
        fillColor: SHOPPER_DOT_COLOR,
        fillOpacity: 0.7,
        strokeColor: SHOPPER_DOT_COLOR,
        strokeOpacity: 0.35,
        strokeWeight: 12,
      },
    })
  }

  render() {
    // On failure the map's element is hidden, not removed, because a retry opens the map in that
    // same element.
    const { failure } = this
    return (
      <>
        <div ref={this.element} class="pm-stage" hidden={Boolean(failure)} />
        {failure && <NotLoaded title="The map didn’t load" reason={failure} onRetry={this.open} />}
      </>
    )
  }
}

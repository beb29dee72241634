/*
 * Shows the stores with their delivery areas on a map and tells how far the shopper's address is
 * from each. Typing runs `suggestPlaces`, which only fills the list of suggestions. A chosen
 * suggestion, the Enter key and the button for the middle of the map all run `showPlace`, which
 * finds one place, marks it and moves the map. Both share `latestSearch`, so that late suggestions
 * can't undo a newer search or a choice.
 */
import { Component, createRef } from 'preact'
import type { LatLng } from '../../../src/bridge/remote-functions'
import { failureText } from '../../../src/client/failure-text'
import { metresBetween } from '../../../src/outside/maps/distance'
import type { MapMarker } from '../../../src/outside/maps/map-marker'
import { type MapView, openMap } from '../../../src/outside/maps/map-view'
import {
  findPlace,
  type GeocodedPlace,
  type PlacePrediction,
  type PlaceQuery,
  predictPlaces,
} from '../../../src/outside/maps/places'
import { staticMapUrl } from '../../../src/outside/maps/static-map'
import { LatestOnly } from '../../../src/tools/latest-only'
import { redraw } from '../../../src/view/redraw'
import { createDefaultStores } from '../../backend/shop/stores'

/**
 * Coordinates come with the longitude first, so `[-71.4, 41.8]` becomes `{ lat: 41.8, lng: -71.4
 * }`. Mixing up the two would put an area elsewhere on the globe. Only the first ring of each area
 * is used.
 */
const STORES = createDefaultStores().map(({ name, address, delivery_areas }) => ({
  name,
  position: address.address_properties,
  areas: delivery_areas.areas.map(({ coordinates }) =>
    coordinates[0]!.map(([lng, lat]): LatLng => ({ lat, lng })),
  ),
}))

export class AddressSearchDemo extends Component {
  private readonly element = createRef<HTMLDivElement>()
  private readonly latestSearch = new LatestOnly()
  private text = ''
  private predictions: PlacePrediction[] = []
  private place?: GeocodedPlace
  private errorText = ''
  private map?: MapView
  /**
   * The marker of the last place found, kept so that the next place can replace it.
   */
  private placeMarker?: MapMarker

  /**
   * Runs after the first render, because the map needs the element behind `element.current`.
   */
  override async componentDidMount() {
    try {
      this.map = await openMap(this.element.current!, {
        center: STORES[0]!.position,
        zoom: 13,
        zoomControl: true,
        gestureHandling: 'greedy',
      })
    } catch (failure) {
      this.errorText = failureText(failure)
      // Leaves `map` undefined. Places can still be looked up, since `showPlace` treats the map as
      // optional.
      return redraw()
    }
    // `onMoveEnd` redraws the page when the map is ready, which enables "What is in the middle?".
    this.map.onMoveEnd(() => {})
    for (const { name, position, areas } of STORES) {
      const store = this.map.addMarker({ position, title: name, hasDropAnimation: true })
      // The name is set as `textContent`, so characters such as `&` or `<` in it appear as they
      // are and aren't read as markup.
      store.onClick(() =>
        store.showInfo(Object.assign(document.createElement('b'), { textContent: name })),
      )
      // Each store adds its own listener, so one click on the map closes the info of every store.
      this.map.onClick(() => store.hideInfo())
      const look = { strokeColor: '#1f4436', fillColor: '#1f4436', strokeOpacity: 0.8 }
      for (const area of areas)
        this.map.addPolygon(area, { ...look, strokeWeight: 2, fillOpacity: 0.15 })
    }
  }

  private readonly suggestPlaces = async (text: string) => {
    // Stored before the request, so a redraw during the wait keeps what the shopper has typed.
    this.text = text
    // Each keystroke outdates the searches before it. If the answer for "12 B" comes after "12 Be"
    // was typed, its `isLatest()` is false and the answer is dropped.
    const isLatest = this.latestSearch.start()
    try {
      const predictions = await predictPlaces(text, { country: 'US' })
      if (isLatest()) Object.assign(this, { predictions, errorText: '' })
    } catch (failure) {
      // A failure of the latest search also empties the list, so no old suggestions stay beside
      // the error. Failures of outdated searches are ignored.
      if (isLatest()) Object.assign(this, { predictions: [], errorText: failureText(failure) })
    }
  }

  /**
   * Finds a place by its id, address or position; all three queries end in the same steps.
   */
  private async showPlace(query: PlaceQuery) {
    this.predictions = []
    // Suggestions still on their way would otherwise open the list again after the shopper has
    // chosen.
    this.latestSearch.ignorePending()
    try {
      const place = await findPlace(query)
      // Replaces the typed text with the full address of the place that was found.
      Object.assign(this, { place, text: place.stringAddress, errorText: '' })
      // Takes away the earlier marker, so that there is one "You" on the map at most.
      this.placeMarker?.remove()
      this.placeMarker = this.map?.addMarker({ position: place, title: 'You', icon: POSITION_ICON })
      this.map?.fitPlace(place)
    } catch (failure) {
      // The earlier place and its marker stay, but the error takes the place of the distances in
      // the output.
      this.errorText = failureText(failure)
    }
    redraw()
  }

  render() {
    const { text, predictions, place, errorText, map } = this
    return (
      <section>
        <h2>Maps and places</h2>
        <div class="outside-row">
          <label class="outside-search">
            Your address
            <input
              size={44}
              value={text}
              placeholder="12 Benefit Street"
              onInput={({ currentTarget }) => void this.suggestPlaces(currentTarget.value)}
              onKeyUp={({ key }) => key === 'Enter' && this.showPlace({ address: this.text })}
            />
            {predictions.length > 0 && (
              <ul>
                {predictions.map(({ place_id, description }) => (
                  <li key={place_id}>
                    <button type="button" onClick={() => this.showPlace({ placeId: place_id })}>
                      {description}
                    </button>
                  </li>
                ))}
              </ul>
            )}
          </label>
          <button
            type="button"
            class="site quiet"
            disabled={!map?.area}
            onClick={() => this.showPlace({ location: map!.area! })}
          >
            What is in the middle?
          </button>
        </div>
        <output class={errorText && 'failed'}>
          {errorText ||
            (place &&
              STORES.map(({ name, position }) => {
                // A mile has 1609.344 metres, so 4023.36 metres reads "2.50 mi".
                const miles = (metresBetween(place, position) / 1609.344).toFixed(2)
                return `${miles} mi to ${name}`
              }).join(', '))}
        </output>
        <div ref={this.element} class="outside-map" />
        {place && <img src={staticMapUrl(place, 480, 150)} width="480" height="150" alt="Map" />}
      </section>
    )
  }
}

/**
 * Declared below the class that uses it, which works because `showPlace` reads it only after the
 * whole module has run.
 */
const POSITION_ICON = {
  circle: 5,
  fillColor: '#4285F4',
  fillOpacity: 0.7,
  strokeColor: '#4285F4',
  strokeOpacity: 0.35,
  strokeWeight: 12,
}

import type { LatLng } from '../../bridge/remote-functions'
import type { MapMarker } from '../../outside/maps/map-marker'
import { type MapStyle, mapViewOf, openMap } from '../../outside/maps/map-view'
import { basicSettings } from '../../tools/basic-settings'
import type { PellmoraStoreMarker, StoreMarker } from './store-marker'

/* How a `StoreMap` draws. Few merchants' pages have such a map, so this code loads late. */

const TOWN_ZOOM = 12

const MAP_STYLES: MapStyle[] = [
  mapStyle('landscape.natural', 'geometry.fill', { visibility: 'on' }, { color: '#e0efef' }),
  mapStyle('poi', 'geometry.fill', { visibility: 'on' }, { hue: '#1900ff' }, { color: '#c0e8e8' }),
  mapStyle('road', 'geometry', { lightness: 100 }, { visibility: 'simplified' }),
  mapStyle('road', 'labels', { visibility: 'off' }),
  mapStyle('transit.line', 'geometry', { visibility: 'on' }, { lightness: 700 }),
  mapStyle('water', 'all', { color: '#7dcdcd' }),
]

function mapStyle(featureType: string, elementType: string, ...stylers: MapStyle['stylers']) {
  return { featureType, elementType, stylers }
}

export { mapViewOf }

/** Opens a map for `StoreMap` on a merchant's page. */
export function openNewMap(element: HTMLElement, scrollwheel: boolean, styles = MAP_STYLES) {
  return openMap(element, {
    center: basicSettings.defaultLocation,
    zoom: TOWN_ZOOM,
    zoomControl: true,
    scrollwheel,
    styles,
  })
}

/** Draws a store's marker. Returns undefined if nobody knows where the store is. */
export function drawMarker(marker: StoreMarker): MapMarker | undefined {
  const { store, storeMap } = marker
  if (!storeMap.mapAdapter || !store.location) return undefined
  const drawn = storeMap.mapAdapter.addMarker({
    position: store.location,
    title: store.name,
    icon: { pin: marker.color },
    hasDropAnimation: true,
    // The shopper's own marker must not cover the store at which they are.
    zIndex: marker === storeMap.userMarker ? -1 : undefined,
  })
  drawn.onClick(() => marker.onClick())
  return drawn
}

/** Draws the area to which a store delivers. Returns a function that removes the area from the map. */
export function drawDeliveryArea({ store, storeMap, deliveryColor }: PellmoraStoreMarker) {
  if (!store.delivery_area) return undefined
  return storeMap.mapAdapter?.addPolygon(store.delivery_area as LatLng[], {
    strokeColor: deliveryColor,
    fillColor: deliveryColor,
    strokeOpacity: 0.5,
    fillOpacity: 0.3,
  })
}

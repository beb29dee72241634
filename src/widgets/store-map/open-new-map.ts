/*
 * Opens a new map at the default location with a town-sized zoom. Styles from the caller replace
 * the built-in list as a whole and are not merged with it; undefined selects the built-in list.
 */
import { type MapStyle, openMap } from '../../outside/maps/map-view'
import { basicSettings } from '../../tools/basic-settings'

const TOWN_ZOOM = 12

/**
 * Evaluated as the module loads, which works because the mapStyle declaration below is hoisted.
 */
const MAP_STYLES: MapStyle[] = [
  mapStyle('landscape.natural', 'geometry.fill', { visibility: 'on' }, { color: '#e0efef' }),
  mapStyle('poi', 'geometry.fill', { visibility: 'on' }, { hue: '#1900ff' }, { color: '#c0e8e8' }),
  mapStyle('road', 'geometry', { lightness: 100 }, { visibility: 'simplified' }),
  mapStyle('road', 'labels', { visibility: 'off' }),
  mapStyle('transit.line', 'geometry', { visibility: 'on' }, { lightness: 700 }),
  mapStyle('water', 'all', { color: '#7dcdcd' }),
]

/**
 * Gathers the stylers into one array in the order given: the entry for poi gets three.
 */
function mapStyle(featureType: string, elementType: string, ...stylers: MapStyle['stylers']) {
  return { featureType, elementType, stylers }
}

/** Opens a map for `StoreMap` on a merchant's page. Few pages have one, so this loads late. */
export function openNewMap(element: HTMLElement, scrollwheel: boolean, styles = MAP_STYLES) {
  return openMap(element, {
    center: basicSettings.defaultLocation,
    zoom: TOWN_ZOOM,
    zoomControl: true,
    scrollwheel,
    styles,
  })
}

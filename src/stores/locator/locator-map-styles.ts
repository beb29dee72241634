/*
 * Builds the list of style rules for a map. Each entry names a feature and the part of it to
 * change, followed by its stylers; the two helpers keep an entry to one line.
 */
import type { MapStyle } from '../../outside/maps/map-view'

/**
 * Collects the remaining arguments into the `stylers` array in the order given. An undefined
 * `featureType` ties the rule to no single feature, as for the label rules.
 */
const style = (
  featureType: string | undefined,
  elementType: string,
  ...stylers: MapStyle['stylers']
): MapStyle => ({ featureType, elementType, stylers })

/**
 * Returns two separate stylers, to be spread into `style`: `('#e9e9e9', 17)` gives `{ color:
 * '#e9e9e9' }`, then `{ lightness: 17 }`. Others, like a weight, can so stand before or after
 * them.
 */
const colorAndLightness = (color: string, lightness: number): MapStyle['stylers'] => [
  { color },
  { lightness },
]

/** A grey map with white streets, so that the stores' pins stand out. */
export const LOCATOR_MAP_STYLES: MapStyle[] = [
  style('water', 'geometry', ...colorAndLightness('#e9e9e9', 17)),
  style('landscape', 'geometry', ...colorAndLightness('#f5f5f5', 20)),
  style('road.highway', 'geometry.fill', ...colorAndLightness('#ffffff', 17)),
  style('road.highway', 'geometry.stroke', ...colorAndLightness('#ffffff', 29), { weight: 0.2 }),
  style('road.arterial', 'geometry', ...colorAndLightness('#ffffff', 18)),
  style('road.local', 'geometry', ...colorAndLightness('#ffffff', 16)),
  style('poi', 'geometry', ...colorAndLightness('#f5f5f5', 21)),
  style('poi.park', 'geometry', ...colorAndLightness('#dedede', 21)),
  style(undefined, 'labels.text.stroke', { visibility: 'on' }, ...colorAndLightness('#ffffff', 16)),
  style(undefined, 'labels.text.fill', { saturation: 36 }, ...colorAndLightness('#333333', 40)),
  style(undefined, 'labels.icon', { visibility: 'off' }),
  style('transit', 'geometry', ...colorAndLightness('#f2f2f2', 19)),
  style('administrative', 'geometry.fill', ...colorAndLightness('#fefefe', 20)),
  style('administrative', 'geometry.stroke', ...colorAndLightness('#fefefe', 17), { weight: 1.2 }),
]

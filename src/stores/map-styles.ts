/*
 * Builds a constant list of map style rules with two small helpers. Broad rules come before narrow
 * ones, because a later rule overrides an earlier one: `landscape` first becomes #f2f2f2 as a
 * whole, then its `geometry.fill` becomes #ffffff.
 */
import type { MapStyle } from '../outside/maps/map-view'

/**
 * Without `elementType` a rule covers the whole feature, so `poi` loses both its shapes and its
 * labels.
 */
const style = (
  featureType: string,
  stylers: MapStyle['stylers'],
  elementType = 'all',
): MapStyle => ({
  featureType,
  elementType,
  stylers,
})
/**
 * Takes the element type second, unlike `style`, and sets just a colour.
 */
const colored = (featureType: string, elementType: string, color: string) =>
  style(featureType, [{ color }], elementType)

/** Pale colours for maps of stores and events, so that pins stand out. */
export const mapStyles: readonly MapStyle[] = [
  style('all', [{ weight: '2.00' }], 'geometry.fill'),
  colored('all', 'geometry.stroke', '#9c9c9c'),
  style('all', [{ visibility: 'on' }], 'labels.text'),
  colored('landscape', 'all', '#f2f2f2'),
  colored('landscape', 'geometry.fill', '#ffffff'),
  colored('landscape.man_made', 'geometry.fill', '#ffffff'),
  style('poi', [{ visibility: 'off' }]),
  style('road', [{ saturation: -100 }, { lightness: 45 }]),
  colored('road', 'geometry.fill', '#eeeeee'),
  colored('road', 'labels.text.fill', '#7b7b7b'),
  colored('road', 'labels.text.stroke', '#ffffff'),
  style('road.highway', [{ visibility: 'simplified' }]),
  style('road.arterial', [{ visibility: 'off' }], 'labels.icon'),
  style('transit', [{ visibility: 'off' }]),
  style('water', [{ color: '#46bcec' }, { visibility: 'on' }]),
  colored('water', 'geometry.fill', '#c8d7d4'),
  colored('water', 'labels.text.fill', '#070707'),
  colored('water', 'labels.text.stroke', '#ffffff'),
]

import type { MapStyle } from '../../outside/maps/map-view'

const style = (
  featureType: string | undefined,
  elementType: string,
  ...stylers: MapStyle['stylers']
): MapStyle => ({ featureType, elementType, stylers })

const light = (color: string, lightness: number): MapStyle['stylers'] => [{ color }, { lightness }]

/** A grey map with white streets, so that the stores' pins stand out. */
export const LOCATOR_MAP_STYLES: MapStyle[] = [
  style('water', 'geometry', ...light('#e9e9e9', 17)),
  style('landscape', 'geometry', ...light('#f5f5f5', 20)),
  style('road.highway', 'geometry.fill', ...light('#ffffff', 17)),
  style('road.highway', 'geometry.stroke', ...light('#ffffff', 29), { weight: 0.2 }),
  style('road.arterial', 'geometry', ...light('#ffffff', 18)),
  style('road.local', 'geometry', ...light('#ffffff', 16)),
  style('poi', 'geometry', ...light('#f5f5f5', 21)),
  style('poi.park', 'geometry', ...light('#dedede', 21)),
  style(undefined, 'labels.text.stroke', { visibility: 'on' }, ...light('#ffffff', 16)),
  style(undefined, 'labels.text.fill', { saturation: 36 }, ...light('#333333', 40)),
  style(undefined, 'labels.icon', { visibility: 'off' }),
  style('transit', 'geometry', ...light('#f2f2f2', 19)),
  style('administrative', 'geometry.fill', ...light('#fefefe', 20)),
  style('administrative', 'geometry.stroke', ...light('#fefefe', 17), { weight: 1.2 }),
]

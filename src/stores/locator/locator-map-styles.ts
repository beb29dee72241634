import type { MapStyle } from '../../outside/maps/map-view'

const look = (
  featureType: string | undefined,
  elementType: string,
  ...stylers: MapStyle['stylers']
): MapStyle => ({ featureType, elementType, stylers })

const light = (color: string, lightness: number): MapStyle['stylers'] => [{ color }, { lightness }]

/** A grey map with white streets, so that the stores' pins stand out. */
export const LOCATOR_MAP_STYLES: MapStyle[] = [
  look('water', 'geometry', ...light('#e9e9e9', 17)),
  look('landscape', 'geometry', ...light('#f5f5f5', 20)),
  look('road.highway', 'geometry.fill', ...light('#ffffff', 17)),
  look('road.highway', 'geometry.stroke', ...light('#ffffff', 29), { weight: 0.2 }),
  look('road.arterial', 'geometry', ...light('#ffffff', 18)),
  look('road.local', 'geometry', ...light('#ffffff', 16)),
  look('poi', 'geometry', ...light('#f5f5f5', 21)),
  look('poi.park', 'geometry', ...light('#dedede', 21)),
  look(undefined, 'labels.text.stroke', { visibility: 'on' }, ...light('#ffffff', 16)),
  look(undefined, 'labels.text.fill', { saturation: 36 }, ...light('#333333', 40)),
  look(undefined, 'labels.icon', { visibility: 'off' }),
  look('transit', 'geometry', ...light('#f2f2f2', 19)),
  look('administrative', 'geometry.fill', ...light('#fefefe', 20)),
  look('administrative', 'geometry.stroke', ...light('#fefefe', 17), { weight: 1.2 }),
]

import type { LatLng } from '../../bridge/remote-functions'
import { settings } from '../../tools/settings'

/** The address of a street map as a picture, with a mark on the one place that it shows. */
export function staticMap({ lat, lng }: LatLng, width: number, height: number): string {
  const place = `${lat},${lng}`
  const query = [
    `center=${place}`,
    'v=quarterly',
    'zoom=17',
    `size=${Math.trunc(width)}x${height}`,
    'maptype=roadmap',
    `markers=color:red%7C${place}`,
    `key=${settings.mapsKey}`,
  ]
  return settings.staticMaps + query.join('&')
}

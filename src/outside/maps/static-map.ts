import type { LatLng } from '../../bridge/remote-functions'
import { settings } from '../../tools/settings'

/** The URL of a picture: a street map with a marker at this position. */
export function staticMapUrl({ lat, lng }: LatLng, width: number, height: number): string {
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

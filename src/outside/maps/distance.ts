import type { LatLng } from '../../bridge/remote-functions'

const EARTH_RADIUS_METRES = 6_378_137

/** The distance between two positions in metres, over the surface of the earth (haversine formula). */
export function metresBetween(a: LatLng, b: LatLng, radius = EARTH_RADIUS_METRES): number {
  const half = (degrees: number) => Math.sin((degrees * Math.PI) / 360) ** 2
  const parallel = (degrees: number) => Math.cos((degrees * Math.PI) / 180)
  const chord = half(b.lat - a.lat) + parallel(a.lat) * parallel(b.lat) * half(b.lng - a.lng)
  return 2 * radius * Math.asin(Math.sqrt(chord))
}

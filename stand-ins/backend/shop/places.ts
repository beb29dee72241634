/** A position as the backend's records write it: longitude first. */
export type Point = [longitude: number, latitude: number]

const MILES_PER_DEGREE = 69

/** A degree of longitude is shorter near the poles. This factor is 1 at the equator and 0 at a pole. */
export const longitudeShrinkFactor = (latitude: number) => Math.cos((latitude * Math.PI) / 180)

/** A polygon around a point. `miles` has the distance from the point to each corner. */
export function areaAround([lng, lat]: Point, miles: number[]): Point[] {
  const corners = miles.map((reach, index): Point => {
    const angle = (2 * Math.PI * index) / miles.length
    const shrinkFactor = longitudeShrinkFactor(lat)
    return [
      Number((lng + (Math.sin(angle) * reach) / MILES_PER_DEGREE / shrinkFactor).toFixed(5)),
      Number((lat + (Math.cos(angle) * reach) / MILES_PER_DEGREE).toFixed(5)),
    ]
  })
  return [...corners, corners[0]!]
}

export function isInside([lng, lat]: Point, corners: Point[]): boolean {
  let inside = false
  for (let i = 0, j = corners.length - 1; i < corners.length; j = i++) {
    const [x, y] = corners[i]!
    const [u, v] = corners[j]!
    if (y > lat !== v > lat && lng < ((u - x) * (lat - y)) / (v - y) + x) inside = !inside
  }
  return inside
}

export function milesBetween([aLng, aLat]: Point, [bLng, bLat]: Point): number {
  const shrinkFactor = longitudeShrinkFactor(aLat)
  return Math.hypot((aLng - bLng) * shrinkFactor, aLat - bLat) * MILES_PER_DEGREE
}

/** The positions of zip codes, for addresses without coordinates. */
export const positionsByZipcode: Record<string, Point> = {
  '02903': [-71.4128, 41.8189],
  '02904': [-71.4379, 41.8542],
  '02906': [-71.3925, 41.8353],
  '02909': [-71.4482, 41.8168],
  '02840': [-71.3128, 41.4901],
  '02842': [-71.2861, 41.5213],
  '02860': [-71.3907, 41.8729],
  '02888': [-71.4089, 41.7499],
  '10001': [-73.9967, 40.7484],
}

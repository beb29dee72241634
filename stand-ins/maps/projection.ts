import type { LatLng } from '../../src/bridge/remote-functions'

export interface Pixel {
  x: number
  y: number
}

/** The width of a map of the whole world at zoom 0, in pixels. Each further zoom level doubles it. */
const WORLD_WIDTH = 256

/** Where a position lies on a map of the whole world. */
export function pixelOf({ lat, lng }: LatLng, zoom: number): Pixel {
  const size = WORLD_WIDTH * 2 ** zoom
  const sine = Math.sin((lat * Math.PI) / 180)
  const y = 0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)
  return { x: (lng / 360 + 0.5) * size, y: y * size }
}

export function positionOf({ x, y }: Pixel, zoom: number): LatLng {
  const size = WORLD_WIDTH * 2 ** zoom
  const lat = 90 - (360 * Math.atan(Math.exp((y / size - 0.5) * 2 * Math.PI))) / Math.PI
  return { lat, lng: (x / size - 0.5) * 360 }
}

export const plus = (a: Pixel, b: Pixel): Pixel => ({ x: a.x + b.x, y: a.y + b.y })
export const minus = (a: Pixel, b: Pixel): Pixel => ({ x: a.x - b.x, y: a.y - b.y })

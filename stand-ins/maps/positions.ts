import type { LatLng } from '../../src/bridge/remote-functions'
import { longitudeShrinkFactor } from '../backend/shop/places'

/** A position as the maps service returns it: `lat` and `lng` are methods. */
export class Position {
  constructor(
    private readonly y: number,
    private readonly x: number,
  ) {}

  static of(position: LatLng | Position): Position {
    if (position instanceof Position) return position
    return new Position(position.lat, position.lng)
  }

  lat(): number {
    return this.y
  }

  lng(): number {
    return this.x
  }

  toJSON(): LatLng {
    return { lat: this.y, lng: this.x }
  }
}

/** The smallest rectangle on the map that contains all positions added to it. */
export class Bounds {
  private south = 90
  private north = -90
  private west = 180
  private east = -180

  extend(position: LatLng | Position): this {
    const { lat, lng } = Position.of(position).toJSON()
    this.south = Math.min(this.south, lat)
    this.north = Math.max(this.north, lat)
    this.west = Math.min(this.west, lng)
    this.east = Math.max(this.east, lng)
    return this
  }

  getSouthWest(): Position {
    return new Position(this.south, this.west)
  }

  getNorthEast(): Position {
    return new Position(this.north, this.east)
  }
}

const METRES_PER_DEGREE = 111_320

/** Moves a position by these distances to the east and north, in metres. */
export function movedBy({ lat, lng }: LatLng, east: number, north: number): LatLng {
  const shrinkFactor = longitudeShrinkFactor(lat)
  return {
    lat: lat + north / METRES_PER_DEGREE,
    lng: lng + east / METRES_PER_DEGREE / shrinkFactor,
  }
}

/** How many metres `to` lies to the east and north of `from`. */
export function offsetInMetres(from: LatLng, to: LatLng): [east: number, north: number] {
  const shrinkFactor = longitudeShrinkFactor(from.lat)
  return [
    (to.lng - from.lng) * METRES_PER_DEGREE * shrinkFactor,
    (to.lat - from.lat) * METRES_PER_DEGREE,
  ]
}

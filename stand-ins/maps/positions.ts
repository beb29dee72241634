import type { LatLng } from '../../src/bridge/remote-functions'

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

/** The position that lies so many metres to the east and north of another one. */
export function movedBy({ lat, lng }: LatLng, east: number, north: number): LatLng {
  const stretch = Math.cos((lat * Math.PI) / 180)
  return { lat: lat + north / METRES_PER_DEGREE, lng: lng + east / METRES_PER_DEGREE / stretch }
}

/** How many metres `to` lies to the east and north of `from`. */
export function offsetInMetres(from: LatLng, to: LatLng): [east: number, north: number] {
  const stretch = Math.cos((from.lat * Math.PI) / 180)
  return [
    (to.lng - from.lng) * METRES_PER_DEGREE * stretch,
    (to.lat - from.lat) * METRES_PER_DEGREE,
  ]
}

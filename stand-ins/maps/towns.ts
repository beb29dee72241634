import type { LatLng } from '../../src/bridge/remote-functions'
import { moved } from './positions'

/** Three towns, each a grid of streets that is turned a little. The stores stand at two of the centres. */
export interface Town {
  name: string
  state: string
  center: LatLng
  /** In degrees, against the clock. */
  turn: number
  /** How many metres from their first house the streets cross the centre. */
  before: number
  /** From south to north, and from west to east; the middle ones cross at the centre. */
  eastward: string[]
  northward: string[]
}

export interface Street {
  name: string
  town: Town
  from: LatLng
  to: LatLng
}

export const TOWNS: Town[] = [
  {
    name: 'Providence',
    state: 'RI',
    center: { lat: 41.824, lng: -71.4128 },
    turn: 9,
    before: 1652,
    eastward: [
      'Cooper Lane',
      'Elm Street',
      'Benefit Street',
      'Wickenmoor Street',
      'Hope Street',
      'Orchard Avenue',
      'Mill Street',
    ],
    northward: [
      'Harbour Road',
      'Main Street',
      'Chestnut Street',
      'Market Street',
      'College Avenue',
      'Prospect Street',
      'Park Avenue',
    ],
  },
  {
    name: 'Newport',
    state: 'RI',
    center: { lat: 41.4901, lng: -71.3128 },
    turn: -14,
    before: 336,
    eastward: ['Anchor Street', 'Ropewalk Lane', 'Saltgate Wharf', 'Spring Street', 'Mast Street'],
    northward: ['Quay Road', 'Thames Street', 'Bellevue Avenue', 'Lantern Street', 'Cliff Avenue'],
  },
  {
    name: 'New York',
    state: 'NY',
    center: { lat: 40.7484, lng: -73.9857 },
    turn: 29,
    before: 840,
    eastward: ['West 33rd Street', 'West 34th Street', 'West 35th Street'],
    northward: ['Eighth Avenue', 'Fifth Avenue', 'Madison Avenue'],
  },
]

const LENGTH = 3360
const APART = 400

export const STREETS: Street[] = TOWNS.flatMap(town => [
  ...town.eastward.map((name, place) => street(town, name, place, town.eastward, false)),
  ...town.northward.map((name, place) => street(town, name, place, town.northward, true)),
])

function street(town: Town, name: string, place: number, all: string[], north: boolean): Street {
  const aside = (place - (all.length - 1) / 2) * APART
  const at = (along: number) => {
    const [x, y] = north ? [aside, along] : [along, aside]
    const angle = (town.turn * Math.PI) / 180
    const east = x * Math.cos(angle) - y * Math.sin(angle)
    return moved(town.center, east, x * Math.sin(angle) + y * Math.cos(angle))
  }
  return { name, town, from: at(-town.before), to: at(LENGTH - town.before) }
}

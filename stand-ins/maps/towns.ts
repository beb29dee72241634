import type { LatLng } from '../../src/bridge/remote-functions'
import { movedBy } from './positions'

/** Each town is a grid of streets that is turned a little. The stores stand at the first two centres. */
export interface Town {
  name: string
  state: string
  /** Of towns abroad; the others have their zip codes from the backend's shop. */
  abroad?: { country: string; code: string; zipcode: string }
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
  {
    name: 'Toronto',
    state: 'ON',
    abroad: { country: 'Canada', code: 'CA', zipcode: 'M5H 2N2' },
    center: { lat: 43.6525, lng: -79.3815 },
    turn: 17,
    before: 1200,
    eastward: ['King Street', 'Queen Street', 'Dundas Street'],
    northward: ['Spadina Avenue', 'Bay Street', 'Yonge Street'],
  },
]

/** The address search also offers businesses, unless it is asked for addresses alone. */
export const BUSINESSES = [{ name: 'The Copper Kettle', address: '20 Benefit Street, Providence' }]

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
    return movedBy(town.center, east, x * Math.sin(angle) + y * Math.cos(angle))
  }
  return { name, town, from: at(-town.before), to: at(LENGTH - town.before) }
}

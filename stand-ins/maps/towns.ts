import type { LatLng } from '../../src/bridge/remote-functions'
import { movedBy } from './positions'

/** A town as a rotated grid of streets. Providence and Newport have a store at their centre. */
export interface Town {
  name: string
  state: string
  /** Only for towns outside the USA. For American towns, `zipcodeAt` finds the zip code. */
  foreignAddress?: { country: string; code: string; zipcode: string }
  center: LatLng
  /** In degrees, counter-clockwise. */
  rotation: number
  metresFromStreetStartToCenter: number
  /**
   * Streets from west to east. The southernmost street comes first, and the middle one crosses the town's
   * centre.
   */
  eastwardStreets: string[]
  /** Streets from south to north. The westernmost street comes first. */
  northwardStreets: string[]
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
    rotation: 9,
    metresFromStreetStartToCenter: 1652,
    eastwardStreets: [
      'Cooper Lane',
      'Elm Street',
      'Benefit Street',
      'Wickenmoor Street',
      'Hope Street',
      'Orchard Avenue',
      'Mill Street',
    ],
    northwardStreets: [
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
    rotation: -14,
    metresFromStreetStartToCenter: 336,
    eastwardStreets: [
      'Anchor Street',
      'Ropewalk Lane',
      'Saltgate Wharf',
      'Spring Street',
      'Mast Street',
    ],
    northwardStreets: [
      'Quay Road',
      'Thames Street',
      'Bellevue Avenue',
      'Lantern Street',
      'Cliff Avenue',
    ],
  },
  {
    name: 'New York',
    state: 'NY',
    center: { lat: 40.7484, lng: -73.9857 },
    rotation: 29,
    metresFromStreetStartToCenter: 840,
    eastwardStreets: ['West 33rd Street', 'West 34th Street', 'West 35th Street'],
    northwardStreets: ['Eighth Avenue', 'Fifth Avenue', 'Madison Avenue'],
  },
  {
    name: 'Toronto',
    state: 'ON',
    foreignAddress: { country: 'Canada', code: 'CA', zipcode: 'M5H 2N2' },
    center: { lat: 43.6525, lng: -79.3815 },
    rotation: 17,
    metresFromStreetStartToCenter: 1200,
    eastwardStreets: ['King Street', 'Queen Street', 'Dundas Street'],
    northwardStreets: ['Spadina Avenue', 'Bay Street', 'Yonge Street'],
  },
]

/** Businesses that the address search suggests, unless a page searches only for addresses. */
export const BUSINESSES = [{ name: 'The Copper Kettle', address: '20 Benefit Street, Providence' }]

const STREET_LENGTH_METRES = 3360
const METRES_BETWEEN_STREETS = 400

export const STREETS: Street[] = TOWNS.flatMap(town => [
  ...town.eastwardStreets.map((name, index) =>
    createStreet(town, name, index, town.eastwardStreets, false),
  ),
  ...town.northwardStreets.map((name, index) =>
    createStreet(town, name, index, town.northwardStreets, true),
  ),
])

function createStreet(
  town: Town,
  name: string,
  index: number,
  all: string[],
  north: boolean,
): Street {
  const distance = (index - (all.length - 1) / 2) * METRES_BETWEEN_STREETS
  const at = (along: number) => {
    const [x, y] = north ? [distance, along] : [along, distance]
    const angle = (town.rotation * Math.PI) / 180
    const east = x * Math.cos(angle) - y * Math.sin(angle)
    return movedBy(town.center, east, x * Math.sin(angle) + y * Math.cos(angle))
  }
  return {
    name,
    town,
    from: at(-town.metresFromStreetStartToCenter),
    to: at(STREET_LENGTH_METRES - town.metresFromStreetStartToCenter),
  }
}

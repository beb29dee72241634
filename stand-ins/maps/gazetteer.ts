/*
 * Finds places by text, id or position in fixed lists of towns, streets, businesses and zip codes.
 * Text is first split into normalized words. The searches then build a `FoundPlace`, and
 * `createPlaceRecord` turns it into the record that callers get. A place's id is its encoded
 * address, so a lookup by id runs the text search again and no table of ids is needed.
 */
import type { LatLng } from '../../src/bridge/remote-functions'
import type { GeocoderResult } from '../../src/outside/maps/google-maps'
import { positionsByZipcode } from '../backend/shop/places'
import { Bounds, movedBy, offsetInMetres, Position } from './positions'
import { BUSINESSES, STREETS, type Street, TOWNS, type Town } from './towns'

/** A place that the address search can find: a house, a street, a zip code's area or a town. */
interface FoundPlace {
  position: LatLng
  town: Town
  zipcode?: string
  street?: Street
  house?: number
}

const STATE_NAMES: Record<string, string> = { RI: 'Rhode Island', NY: 'New York', ON: 'Ontario' }
const HOUSES_PER_STREET = 240
/**
 * Turns a distance along a street into a house number: 700 m from the start is house 50.
 */
const METRES_PER_HOUSE = 14

/** The places that match every typed word, towns before streets. */
export function findPlaces(text: string): GeocoderResult[] {
  const words = wordsOf(text)
  if (!words.length) return []
  const zipcode = words.find(word => word in positionsByZipcode)
  // The zip code after a street is ignored, because shoppers often type a wrong one.
  const otherWords = words.filter(word => !/^\d{5}$/.test(word))
  // A text of five-digit words alone finds the area of the first known zip code, or nothing if
  // none is known.
  if (!otherWords.length) return zipcode ? [createPlaceRecord(findZipcodeArea(zipcode))] : []

  // `shift` takes the house number out of the words, as it would match no name. `12 Benefit St`
  // leaves `benefit` and `street`.
  const house = /^\d+$/.test(otherWords[0]!) ? Number(otherWords.shift()) : undefined
  if (house !== undefined && (house < 1 || house > HOUSES_PER_STREET)) return []
  // Each typed word must begin some known word, in any order: `prov` matches `Providence`.
  const matches = (...names: string[]) => {
    const knownWords = wordsOf(names.join(' '))
    return otherWords.every(word => knownWords.some(name => name.startsWith(word)))
  }
  const townWords = ({ name, state, foreignAddress }: Town) => [
    name,
    state,
    foreignAddress ? `${foreignAddress.country} ${foreignAddress.zipcode}` : 'USA',
  ]
  const streets = STREETS.filter(({ name, town }) => matches(name, ...townWords(town)))
  const towns = TOWNS.filter(town => matches(...townWords(town)))
  // A house number rules out towns, since only streets have houses. A known zip code moves a
  // matching town's position to the zip code's area.
  return [
    ...(house
      ? []
      : towns.map(town => (zipcode ? findZipcodeArea(zipcode) : { town, position: town.center }))),
    ...streets.map(street => findPlaceInStreet(street, house)),
  ].map(createPlaceRecord)
}

/** The house nearest to a position, if it is less than 5 km away. */
export function findNearestHouse(position: LatLng): GeocoderResult | undefined {
  const houses = STREETS.map(street => {
    const [east, north] = offsetInMetres(street.from, street.to)
    const [x, y] = offsetInMetres(street.from, position)
    const length = Math.hypot(east, north)
    // Projects the position onto the line of the street, giving the metres from its start. This is
    // negative before the start, so the house number is then limited to 1 to 240.
    const along = (x * east + y * north) / length
    const house = Math.min(Math.max(Math.round(along / METRES_PER_HOUSE), 1), HOUSES_PER_STREET)
    const found = findPlaceInStreet(street, house)
    return { found, distance: Math.hypot(...offsetInMetres(found.position, position)) }
  })
  const [nearest] = houses.sort((a, b) => a.distance - b.distance)
  return nearest && nearest.distance < 5000 ? createPlaceRecord(nearest.found) : undefined
}

/** The businesses that match every typed word. The beginning of a word is enough. */
export function findBusinesses(text: string): { name: string; place: GeocoderResult }[] {
  const words = wordsOf(text)
  // Without the check of the length, an empty text would match every business, because `every` is
  // true for an empty list.
  const matches = (name: string) =>
    words.length > 0 &&
    words.every(word => wordsOf(name).some(knownWord => knownWord.startsWith(word)))
  // Each address in `BUSINESSES` must be one that `findPlaces` finds, as its first match is used
  // unchecked.
  return BUSINESSES.filter(({ name }) => matches(name)).map(({ name, address }) => ({
    name,
    place: findPlaces(address)[0]!,
  }))
}

/** Finds a place by its id, which is its encoded address. */
export function findPlaceById(id: string): GeocoderResult | undefined {
  // The words that `createPlaceRecord` writes into an address must therefore be words that
  // `findPlaces` matches, such as `USA`. `atob` throws if the id isn't valid Base64.
  return findPlaces(atob(id))[0]
}

function findPlaceInStreet(street: Street, house?: number): FoundPlace {
  const [east, north] = offsetInMetres(street.from, street.to)
  // House 60 lies at 60 / 240, a quarter of the way along the street. Without a house, the
  // position is the middle of the street.
  const along = (house ?? HOUSES_PER_STREET / 2) / HOUSES_PER_STREET
  const position = movedBy(street.from, east * along, north * along)
  const { town } = street
  return {
    position,
    street,
    house,
    town,
    zipcode: town.foreignAddress?.zipcode ?? zipcodeAt(position),
  }
}

function findZipcodeArea(zipcode: string): FoundPlace {
  // The table stores the longitude first. The zip code must be one of its keys.
  const [lng, lat] = positionsByZipcode[zipcode]!
  const position = { lat, lng }
  const distance = (town: Town) => Math.hypot(...offsetInMetres(town.center, position))
  // Sorts a copy, because `sort` would reorder the shared `TOWNS`.
  const [town] = [...TOWNS].sort((a, b) => distance(a) - distance(b))
  return { position, town: town!, zipcode }
}

function zipcodeAt(position: LatLng): string | undefined {
  const distance = ([, [lng, lat]]: [string, [number, number]]) =>
    Math.hypot(...offsetInMetres(position, { lat, lng }))
  // Takes the zip code whose listed position is nearest.
  const [nearest] = Object.entries(positionsByZipcode).sort((a, b) => distance(a) - distance(b))
  return nearest?.[0]
}

/** The record of a found place, as the maps service sends it. */
function createPlaceRecord({ position, town, zipcode, street, house }: FoundPlace): GeocoderResult {
  const line = street && [house, street.name].filter(Boolean).join(' ')
  const region = [town.state, zipcode].filter(Boolean).join(' ')
  const { country, code } = town.foreignAddress ?? { country: 'USA', code: 'US' }
  const formatted = [line, town.name, region, country].filter(Boolean).join(', ')
  // A part without a name is left out below. The short name is the long one unless a third item is
  // given, as with `Rhode Island` and `RI`.
  const parts: [name: string | number | undefined, type: string, short?: string][] = [
    [house, 'street_number'],
    [street?.name, 'route'],
    [town.name, 'locality'],
    [STATE_NAMES[town.state], 'administrative_area_level_1', town.state],
    [town.foreignAddress?.country ?? 'United States', 'country', code],
    [zipcode, 'postal_code'],
  ]
  // Half the side of the square shown for the place, in metres: a house gets a view 300 m wide.
  const radius = house ? 150 : street ? 1200 : 3000
  const area = new Bounds()
    .extend(movedBy(position, -radius, -radius))
    .extend(movedBy(position, radius, radius))
  return {
    place_id: btoa(formatted),
    formatted_address: formatted,
    address_components: parts.flatMap(([name, type, short]) =>
      name ? [{ long_name: String(name), short_name: short ?? String(name), types: [type] }] : [],
    ),
    geometry: { location: Position.of(position), viewport: area, bounds: house ? undefined : area },
  }
}

const WORDS_BY_ABBREVIATION: Record<string, string> = {
  st: 'street',
  ave: 'avenue',
  rd: 'road',
  ln: 'lane',
}

/**
 * Typed texts and known names both pass through here, so `St` and `Street` match each other.
 */
function wordsOf(text: string): string[] {
  return text
    .toLowerCase()
    .split(/[^a-z0-9]+/)
    .filter(Boolean)
    .map(word => WORDS_BY_ABBREVIATION[word] ?? word)
}

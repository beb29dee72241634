// @vitest-environment jsdom
import { afterEach, expect, test } from 'vitest'
import { defineGoogleMaps } from '../../../stand-ins/maps/define-google-maps'
import { simulatedFaults } from '../../../stand-ins/simulated-faults'
import { metresBetween } from './distance'
import { geolocation } from './geolocation-service'
import { ADDRESSES_ONLY, findPlace, type PlaceFilter, predictPlaces } from './places'

// Checks address predictions, place searches and distances against a simulated maps service,
// defined once before the tests run. A prediction gives an id, and `findPlace` turns an id, an
// address or a position into a place. Faults are healed after each test, so that a refusal set in
// one doesn't reach the next.
defineGoogleMaps()
afterEach(() => simulatedFaults.heal())

const HOUSE = '12 Benefit Street, Providence, RI 02903, USA'

test('a suggested address leads to its place', async () => {
  const [first, ...others] = await predictPlaces('12 bene', { country: 'US' })
  expect(first?.description).toBe(HOUSE)
  expect(others).toEqual([])
  const place = await findPlace({ placeId: first!.place_id })
  expect(place).toMatchObject({ stringAddress: HOUSE, place_id: first!.place_id })
  // `findPlace` calls the service's `lat()` and `lng()` and keeps plain numbers, so the place
  // itself can be passed as a `LatLng` below.
  expect(place.lat).toBe(place.geometry.location.lat())
  const again = await findPlace({ location: { lat: place.lat, lng: place.lng } })
  expect(again.stringAddress).toBe(HOUSE)
  expect(metresBetween(place, again)).toBeLessThan(1)
})

// The country drops King Street, and `ADDRESSES_ONLY` drops the business, though both are offered
// without limits.
test.each<[typed: string, limits: PlaceFilter | undefined, offered: string[]]>([
  ['12 king', undefined, ['12 King Street']],
  ['12 king', { country: 'US' }, []],
  ['copper', undefined, ['The Copper Kettle']],
  ['copper', ADDRESSES_ONLY, []],
])('"%s" within %j offers %j', async (typed, limits, offered) => {
  const names = (await predictPlaces(typed, limits)).map(place => place.structured_formatting)
  expect(names.map(({ main_text }) => main_text)).toEqual(offered)
})

test('the address at a position has a street, a city, a state and a zip code', async () => {
  const { lat, lng } = await findPlace({ address: HOUSE })
  const { address } = await geolocation().fetchAll({ latitude: lat, longitude: lng })
  expect(address).toEqual({
    street: '12 Benefit Street',
    city: 'Providence',
    state: 'RI',
    zipcode: '02903',
  })
  expect(geolocation().getStoredLocation()).toBeUndefined()
})

test('an unknown address isn’t mistaken for a failure of the maps service', async () => {
  // Blank input is answered before the maps service is even loaded.
  expect(await predictPlaces('  ')).toEqual([])
  expect(await predictPlaces('99 Nowhere Road')).toEqual([])
  await expect(findPlace({ address: '99 Nowhere Road' })).rejects.toMatchObject({
    message: 'We could not find this address.',
    cause: 'ZERO_RESULTS',
  })
  simulatedFaults.set('addressSearch', 'refused')
  const refused = { cause: 'REQUEST_DENIED' }
  // An empty list would hide the refusal here, so `predictPlaces` has to reject as well.
  await expect(predictPlaces('12 bene')).rejects.toMatchObject(refused)
  await expect(findPlace({ address: HOUSE })).rejects.toMatchObject(refused)
})

test('calculates distances on the globe', () => {
  const mile = 1609.344
  // With this radius, a degree of latitude is about 111,319 metres, so a mile is about 0.01446
  // degrees. Degrees of longitude would be shorter at latitude 41.
  const degrees = mile / ((2 * Math.PI * 6_378_137) / 360)
  expect(metresBetween({ lat: 41, lng: -71 }, { lat: 41 + degrees, lng: -71 })).toBeCloseTo(mile, 3)
  expect(metresBetween({ lat: 41, lng: -71 }, { lat: 41, lng: -71 })).toBe(0)
})

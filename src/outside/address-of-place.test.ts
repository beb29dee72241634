/*
 * Checks how a place from the maps service becomes an address, and how a house number is found in
 * a typed street. `createPlace` builds places from pairs of type and name, and each row names only
 * the fields that matter to it, since `toMatchObject` ignores the rest.
 */
import { expect, test } from 'vitest'
import { addressOfPlace, findHouseNumber, type PlaceRecord } from './address-of-place'

/**
 * The order of `parts` is the order of the components, and only the first type of each decides its
 * field. So “Brooklyn” is replaced when a locality follows, and doesn't replace a locality that
 * came before.
 */
const createPlace = (
  parts: Record<string, string>,
  otherFields: PlaceRecord = {},
): PlaceRecord => ({
  address_components: Object.entries(parts).map(([type, name]) => ({
    long_name: name,
    short_name: name.slice(0, 2).toUpperCase(),
    types: [type, 'political'],
  })),
  geometry: { location: { lat: () => 41.5, lng: () => -71.3 } },
  ...otherFields,
})

test.each([
  [
    {
      street_number: '12',
      route: 'Main St',
      sublocality_level_1: 'Brooklyn',
      locality: 'New York',
    },
    { street_address: '12 Main St', street_number: '12', city: 'New York' },
  ],
  [
    { locality: 'New York', sublocality: 'Brooklyn' },
    { city: 'New York', street_address: null },
  ],
  [{ route: '350 Fifth Avenue' }, { street_address: '350 Fifth Avenue', street_number: '350' }],
  [{ route: '12A Benefit Street' }, { street_number: '12A' }],
  [{ premise: '37-12 82nd Street' }, { street_number: '37-12' }],
  [{ route: '5th Avenue' }, { street_address: '5th Avenue', street_number: null }],
  [{ street_number: '12' }, { street_address: '12' }],
  [
    { country: 'Us', postal_code: '02840' },
    { country_code: 'US', zipcode: '02840' },
  ],
  [{ route: 'Main St' }, { zipcode: '02841' }],
])('%j is the address %j', (parts, address) => {
  // The zip code given here is only a fallback: “02840” from the place wins over it, and the row
  // without a postal code gets “02841”.
  expect(addressOfPlace(createPlace(parts), '02841')).toMatchObject(address)
})

test('the position of an address is where drivers stop', () => {
  const access_points = [{ location: { lat: 1, lng: 2 } }]
  expect(addressOfPlace(createPlace({}, { geometry: { access_points } })).location).toEqual({
    lat: 1,
    lng: 2,
  })
  // This place has a list of components, though an empty one, so its position is read and the lack
  // of `geometry` throws. The place below has no list and returns early with nulls.
  expect(() => addressOfPlace(createPlace({}, { geometry: undefined }))).toThrow()
  expect(addressOfPlace({})).toMatchObject({ location: { lat: null, lng: null } })
})

test.each([
  ['12A Benefit Street', '12A'],
  ['Hauptstraße 5', '5'],
  ['Calle Mayor, 12-14', '12-14'],
  ['Lindenweg 3 b ', '3 b'],
  ['Benefit Street', undefined],
  ['Benefit Street, Apt. 3', undefined],
  ['Benefit Street # 3', undefined],
  ['Highway 1', undefined],
  ['P.O. Box 17', undefined],
])('in “%s” the house is %s', (street, house) => {
  expect(findHouseNumber(street)).toBe(house)
})

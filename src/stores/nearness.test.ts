import { expect, test } from 'vitest'
import type { LngLat } from '../client/records/merchant'
import { nearestFirst } from './nearness'

const store = (name: string, coordinates?: LngLat) => ({
  id: name,
  name,
  address: { location: { coordinates } },
})
const stores = [
  store('b shop', [-71.4, 41.83]),
  store('nowhere'),
  // Some records tell their place like this.
  { id: 'c', name: 'c store', address: { address_properties: { lat: 41.8, lng: -71.3 } } },
  store('A Store', [-71.3, 41.8]),
]

test.each([
  [
    'by name as long as nobody knows where she is',
    undefined,
    ['A Store', 'b shop', 'c store', 'nowhere'],
  ],
  [
    'by distance, those at one spot by name',
    { lat: 41.83, lng: -71.4 },
    ['b shop', 'A Store', 'c store', 'nowhere'],
  ],
])('stores come %s', (_, from, names) => {
  expect(nearestFirst(stores, from).map(({ name }) => name)).toEqual(names)
})

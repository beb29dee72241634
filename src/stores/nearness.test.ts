/*
 * Checks the order of four stores, among them two at the same distance and one without a position.
 */
import { expect, test } from 'vitest'
import type { LngLat } from '../client/records/merchant'
import { nearestFirst } from './nearness'

const store = (name: string, coordinates?: LngLat) => ({
  id: name,
  name,
  address: { location: { coordinates } },
})
/**
 * "A Store" and "c store" are at the same place. They are given in the wrong order, so only the
 * comparison of names can put "A Store" first.
 */
const stores = [
  store('b shop', [-71.4, 41.83]),
  store('nowhere'),
  // Some records have their position in other fields.
  { id: 'c', name: 'c store', address: { address_properties: { lat: 41.8, lng: -71.3 } } },
  store('A Store', [-71.3, 41.8]),
]

test.each([
  [
    'by name while the shopper’s position isn’t known',
    undefined,
    ['A Store', 'b shop', 'c store', 'nowhere'],
  ],
  [
    'by distance, and by name if that is equal',
    { lat: 41.83, lng: -71.4 },
    ['b shop', 'A Store', 'c store', 'nowhere'],
  ],
])('stores are sorted %s', (_, from, names) => {
  expect(nearestFirst(stores, from).map(({ name }) => name)).toEqual(names)
})

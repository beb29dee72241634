/*
 * Checks the order in which storeOfEvent prefers stores, on a site with stores a and b whose page
 * belongs to a. Wherever b is expected by address or name, a takes part too and comes first in the
 * list, so neither the page nor the position explains the result.
 */
import { expect, test } from 'vitest'
import { storeOfEvent } from './store-of-event'

const store = (id: string) => ({ id, name: `Store ${id}`, address: `${id} Street` })
const [a, b, stranger] = [store('a'), store('b'), store('stranger')]

test.each([
  [
    'by the store whose address it has',
    { address: b.address, participating_merchants: [a, b] },
    'b',
  ],
  ['by the store whose name it has', { store_name: b.name, participating_merchants: [a, b] }, 'b'],
  ['by the page’s own store, if that participates', { participating_merchants: [b, a] }, 'a'],
  ['by another participating store of the site', { participating_merchants: [stranger, b] }, 'b'],
  [
    'by no store of another site',
    { address: stranger.address, participating_merchants: [stranger] },
    'a',
  ],
])('tickets for an event whose link names no store are sold %s', (_, event, sold) => {
  expect(storeOfEvent({ id: 'e', ...event }, ['a', 'b'], 'a')).toBe(sold)
})

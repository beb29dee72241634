import { expect, test } from 'vitest'
import { storeOfEvent } from './store-of-event'

const store = (id: string) => ({ id, name: `Store ${id}`, address: `${id} Street` })
const [a, b, stranger] = [store('a'), store('b'), store('stranger')]

test.each([
  ['at the store where it is', { address: b.address, participating_merchants: [a, b] }, 'b'],
  ['at the one whose name it has', { store_name: b.name, participating_merchants: [a, b] }, 'b'],
  ['at the page’s own, if that takes part', { participating_merchants: [b, a] }, 'a'],
  ['at another of the site’s that does', { participating_merchants: [stranger, b] }, 'b'],
  [
    'at none that is not the site’s',
    { address: stranger.address, participating_merchants: [stranger] },
    'a',
  ],
])('an event that a bare link names is sold %s', (_, event, sold) => {
  expect(storeOfEvent({ id: 'e', ...event }, ['a', 'b'], 'a')).toBe(sold)
})

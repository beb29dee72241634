/*
 * Checks the order in which `findTicketSeller` picks a store, one rule per row. Each row runs with
 * "a" and "b" as the site's stores and "a" as the page's own.
 */
import { expect, test } from 'vitest'
import { findTicketSeller } from './find-ticket-seller'

const store = (id: string) => ({ id, name: `Store ${id}`, address: `${id} Street` })
const [a, b, otherSiteStore] = [store('a'), store('b'), store('foreign')]

// Lists put the expected store behind another where possible, so that simply taking the first one
// would fail.
test.each([
  [
    'by the store at the event’s address',
    { address: b.address, participating_merchants: [a, b] },
    'b',
  ],
  [
    'by the store that the event names',
    { store_name: b.name, participating_merchants: [a, b] },
    'b',
  ],
  ['by the page’s own store, if that participates', { participating_merchants: [b, a] }, 'a'],
  [
    'by another participating store of the site',
    { participating_merchants: [otherSiteStore, b] },
    'b',
  ],
  [
    'by the page’s own store, if only another site’s stores participate',
    { address: otherSiteStore.address, participating_merchants: [otherSiteStore] },
    'a',
  ],
])('if the link to an event names no store, the tickets are sold %s', (_, event, seller) => {
  // `id` just completes the record.
  expect(findTicketSeller({ id: 'e', ...event }, ['a', 'b'], 'a')).toBe(seller)
})

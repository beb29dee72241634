/*
 * Checks how the cart on the page and the stored one merge, by arithmetic alone: no test loads or
 * posts a cart. Each tells a `StoredCartSync` what the stored cart may contain, then asks
 * `mergedQuantity`. The result also depends on who is signed in at both moments.
 */
import { afterEach, expect, test } from 'vitest'
import { Cart } from './cart'
import { cartSender } from './cart-sender'
import { StoredCartSync } from './stored-cart-sync'

afterEach(() => cartSender().switchShopper())

const redBottles = (quantity: number) => [{ option_id: 'red', quantity }]

test.each([
  // `here` is the quantity on this page, `stored` the one in the stored cart. `known` has the quantity that
  // both carts had before, and then those that this page has posted since, still without an answer.
  { what: 'one added here', known: [2], here: 3, stored: 2, merged: 3 },
  { what: 'one added here and posted', known: [2, 3], here: 3, stored: 3, merged: 3 },
  { what: 'one added here, two elsewhere', known: [2], here: 3, stored: 4, merged: 5 },
  { what: 'one removed here, one added elsewhere', known: [2], here: 1, stored: 3, merged: 2 },
  { what: 'all removed here', known: [2], here: 0, stored: 3, merged: 0 },
  { what: 'all bought on another device', known: [2], here: 2, stored: 0, merged: 0 },
  { what: 'one added before the first load', known: [0], here: 1, stored: 3, merged: 4 },
])('$what: no bottle gets lost or counts twice', ({ known, here, stored, merged }) => {
  // Must come before `rememberStoredContent`, which notes the shopper as owner. Otherwise an empty
  // stored cart would count as possible, and 'all bought on another device' would give 2 + 0 - 0 =
  // 2.
  cartSender().switchShopper('june')
  const sync = new StoredCartSync(new Cart('delivery'))
  sync.rememberStoredContent(redBottles(known[0]!))
  sync.addPossibleStoredContents(...known.slice(1).map(redBottles))
  expect(sync.mergedQuantity('red', here, stored)).toBe(merged)
})

test('a guest’s cart stays after the sign-in, also if the account’s cart is empty', () => {
  const sync = new StoredCartSync(new Cart('delivery'))
  sync.rememberStoredContent(redBottles(2))
  cartSender().switchShopper('june')
  // The possible quantities are 0 and 2, so stored bottles count as shared up to 2: 2 + 0 - 0, 2 +
  // 1 - 1, 2 + 3 - 2.
  expect([0, 1, 3].map(stored => sync.mergedQuantity('red', 2, stored))).toEqual([2, 2, 3])
})

test('removing one product here does not bring back another that was bought on another device', () => {
  cartSender().switchShopper('june')
  const sync = new StoredCartSync(new Cart('delivery'))
  sync.rememberStoredContent([...redBottles(2), { option_id: 'white', quantity: 1 }])
  // The contents this adds must still list red with 2, or red would come back.
  sync.ignoreStoredQuantity('white')
  expect([sync.mergedQuantity('white', 0, 1), sync.mergedQuantity('red', 2, 0)]).toEqual([0, 0])
})

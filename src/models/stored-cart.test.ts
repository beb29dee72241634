/*
 * Pins down the quantities that `StoredCart` gets when it merges two carts, without loading or
 * sending one. The tests set the known contents directly and vary the shopper through
 * `cartPosts()`, whose state outlives a single test.
 */
import { afterEach, expect, test } from 'vitest'
import { Cart } from './cart'
import { cartPosts } from './cart-posts'
import { StoredCart } from './stored-cart'

// The guest test relies on this: it sets its content without first choosing a shopper.
afterEach(() => cartPosts().setShopper())

const of = (quantity: number) => [{ option_id: 'red', quantity }]

test.each([
  { what: 'one more here', known: [2], here: 3, there: 2, merged: 3 },
  {
    what: 'one more here, which has arrived or not',
    known: [2, 3],
    here: 3,
    there: 3,
    merged: 3,
  },
  { what: 'one more here and two there', known: [2], here: 3, there: 4, merged: 5 },
  { what: 'one less here and one more there', known: [2], here: 1, there: 3, merged: 2 },
  { what: 'taken out here', known: [2], here: 0, there: 3, merged: 0 },
  { what: 'bought on another device', known: [2], here: 2, there: 0, merged: 0 },
  { what: 'put in before anything was known', known: [0], here: 1, there: 3, merged: 4 },
])('$what: nothing gets lost, nothing counts twice', ({ known, here, there, merged }) => {
  cartPosts().setShopper('june')
  const stored = new StoredCart(new Cart('delivery'))
  stored.setContent(of(known[0]!))
  stored.addPossibleContents(...known.slice(1).map(of))
  // With 2 or 3 known and 3 stored, all 3 count as shared: 3 + 3 - 3 = 3.
  expect(stored.mergedQuantity('red', here, there)).toBe(merged)
})

test('a guest’s cart outlasts one that knows nothing of it, as that of a new account', () => {
  const stored = new StoredCart(new Cart('delivery'))
  stored.setContent(of(2))
  // The content was set without an owner, so from here an empty stored cart is possible too.
  cartPosts().setShopper('june')
  expect([0, 1, 3].map(there => stored.mergedQuantity('red', 2, there))).toEqual([2, 2, 3])
})

test('a bottle that is taken out here brings back none that was bought on another device', () => {
  cartPosts().setShopper('june')
  const stored = new StoredCart(new Cart('delivery'))
  stored.setContent([...of(2), { option_id: 'white', quantity: 1 }])
  stored.keepOwnQuantity('white')
  // White is 0 here but was known, so it stays out. Red is 2 in every known content: 2 + 0 - 2 =
  // 0.
  expect([stored.mergedQuantity('white', 0, 1), stored.mergedQuantity('red', 2, 0)]).toEqual([0, 0])
})

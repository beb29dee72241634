import { afterEach, expect, test } from 'vitest'
import { Cart } from './cart'
import { cartPosts } from './cart-posts'
import { StoredCartSync } from './stored-cart-sync'

afterEach(() => cartPosts().switchShopper())

const redBottles = (quantity: number) => [{ option_id: 'red', quantity }]

test.each([
  { what: 'one more here', known: [2], here: 3, there: 2, merged: 3 },
  {
    what: 'one more here, which may be stored already',
    known: [2, 3],
    here: 3,
    there: 3,
    merged: 3,
  },
  { what: 'one more here and two there', known: [2], here: 3, there: 4, merged: 5 },
  { what: 'one less here and one more there', known: [2], here: 1, there: 3, merged: 2 },
  { what: 'removed here', known: [2], here: 0, there: 3, merged: 0 },
  { what: 'bought on another device', known: [2], here: 2, there: 0, merged: 0 },
  { what: 'added before the stored cart was known', known: [0], here: 1, there: 3, merged: 4 },
])('$what: no bottle gets lost or counts twice', ({ known, here, there, merged }) => {
  cartPosts().switchShopper('june')
  const stored = new StoredCartSync(new Cart('delivery'))
  stored.noteContent(redBottles(known[0]!))
  stored.addPossibleContents(...known.slice(1).map(redBottles))
  expect(stored.mergedQuantity('red', here, there)).toBe(merged)
})

test('a guest’s cart stays after the sign-in, also if the account’s cart is empty', () => {
  const stored = new StoredCartSync(new Cart('delivery'))
  stored.noteContent(redBottles(2))
  cartPosts().switchShopper('june')
  expect([0, 1, 3].map(there => stored.mergedQuantity('red', 2, there))).toEqual([2, 2, 3])
})

test('removing one product here does not bring back another that was bought on another device', () => {
  cartPosts().switchShopper('june')
  const stored = new StoredCartSync(new Cart('delivery'))
  stored.noteContent([...redBottles(2), { option_id: 'white', quantity: 1 }])
  stored.preferPageQuantity('white')
  expect([stored.mergedQuantity('white', 0, 1), stored.mergedQuantity('red', 2, 0)]).toEqual([0, 0])
})

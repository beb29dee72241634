import { afterEach, expect, test } from 'vitest'
import { Cart } from './cart'
import { cartPosts } from './cart-posts'
import { StoredCart } from './stored-cart'

afterEach(() => cartPosts().isFor())

const of = (quantity: number) => [{ option_id: 'red', quantity }]

test.each([
  { what: 'one more here', known: [2], here: 3, there: 2, together: 3 },
  {
    what: 'one more here, which has arrived or not',
    known: [2, 3],
    here: 3,
    there: 3,
    together: 3,
  },
  { what: 'one more here and two there', known: [2], here: 3, there: 4, together: 5 },
  { what: 'one less here and one more there', known: [2], here: 1, there: 3, together: 2 },
  { what: 'taken out here', known: [2], here: 0, there: 3, together: 0 },
  { what: 'bought on another device', known: [2], here: 2, there: 0, together: 0 },
  { what: 'put in before anything was known', known: [0], here: 1, there: 3, together: 4 },
])('$what: nothing gets lost, nothing counts twice', ({ known, here, there, together }) => {
  cartPosts().isFor('june')
  const stored = new StoredCart(new Cart('delivery'))
  stored.found(of(known[0]!))
  stored.suppose(...known.slice(1).map(of))
  expect(stored.together('red', here, there)).toBe(together)
})

test('a guest’s cart outlasts one that knows nothing of it, as that of a new account', () => {
  const stored = new StoredCart(new Cart('delivery'))
  stored.found(of(2))
  cartPosts().isFor('june')
  expect([0, 1, 3].map(there => stored.together('red', 2, there))).toEqual([2, 2, 3])
})

test('a bottle that is taken out here brings back none that was bought on another device', () => {
  cartPosts().isFor('june')
  const stored = new StoredCart(new Cart('delivery'))
  stored.found([...of(2), { option_id: 'white', quantity: 1 }])
  stored.insist('white')
  expect([stored.together('white', 0, 1), stored.together('red', 2, 0)]).toEqual([0, 0])
})

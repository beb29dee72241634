// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { h, render } from 'preact'
import { expect, test, vi } from 'vitest'
import { call } from '../bridge/remote-function'
import type { CartItem } from '../models/cart-item'
import { CartAnnouncer, cartChangeText } from './cart-announcer'

/**
 * The cast lets the tests give just a few fields. The `option_id` is the same for each bottle, so
 * two of them differ only in store and quantity.
 */
const createBarolo = (merchant_id: string, quantity: number) =>
  ({ name: 'Barolo', quantity, option: { option_id: 'magnum', merchant_id } }) as CartItem

// Each row has a name, the cart before, the cart after and the expected text. In the switch of
// stores both lines change, and the text is about the new one, because `cartChangeText` looks
// through the new cart first.
test.each([
  [
    'one more bottle',
    [createBarolo('a', 1)],
    [createBarolo('a', 2)],
    '2 of Barolo are in the cart',
  ],
  ['removing the last bottle', [createBarolo('a', 1)], [], 'Barolo is no longer in the cart'],
  [
    'a switch to the same bottle of another store',
    [createBarolo('a', 1)],
    [createBarolo('b', 1)],
    'Barolo is in the cart',
  ],
  ['no change', [createBarolo('a', 1)], [createBarolo('a', 1)], undefined],
])('the announcement after %s', (_, before, now, text) => {
  expect(cartChangeText(before, now)).toBe(text)
})

test('a bottle is announced if the shopper adds it right after the cart has loaded', async () => {
  vi.spyOn(document, 'hasFocus').mockReturnValue(true)
  const draw = () => render(h(CartAnnouncer, {}), document.body)
  draw()
  // An empty cart announces nothing, but the next call is compared with it: the Barolo goes from 0
  // to 1.
  await call('Cart_cartContentChanged', { products: [] })
  await call('Cart_cartContentChanged', { products: [createBarolo('a', 1)] })
  draw()
  expect(document.body.textContent).toBe('Barolo is in the cart')
})

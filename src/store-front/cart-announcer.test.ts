// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { h, render } from 'preact'
import { expect, test, vi } from 'vitest'
import { call } from '../bridge/remote-function'
import type { CartItem } from '../models/cart-item'
import { CartAnnouncer, cartChangeText } from './cart-announcer'

const barolo = (merchant_id: string, quantity: number) =>
  ({ name: 'Barolo', quantity, option: { option_id: 'magnum', merchant_id } }) as CartItem

test.each([
  ['one more', [barolo('a', 1)], [barolo('a', 2)], '2 of Barolo are in the cart'],
  ['the last one gone', [barolo('a', 1)], [], 'Barolo is no longer in the cart'],
  ['another store’s, in its place', [barolo('a', 1)], [barolo('b', 1)], 'Barolo is in the cart'],
  ['nothing new', [barolo('a', 1)], [barolo('a', 1)], undefined],
])('%s is announced', (_, before, now, text) => {
  expect(cartChangeText(before, now)).toBe(text)
})

test('a new bottle is announced also when the first cart arrived just before it', async () => {
  vi.spyOn(document, 'hasFocus').mockReturnValue(true)
  const draw = () => render(h(CartAnnouncer, {}), document.body)
  draw()
  await call('Cart_cartContentChanged', { products: [] })
  await call('Cart_cartContentChanged', { products: [barolo('a', 1)] })
  draw()
  expect(document.body.textContent).toBe('Barolo is in the cart')
})

// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { expect, test } from 'vitest'
import { register } from '../bridge/remote-function'
import { customerStore } from './customer-store'
import { isFavorite, setFavorite } from './favorites'

test('the first heart that is turned on a page shows in its other lists, too', async () => {
  register('Customer_getCustomer', async () => ({ id: 'ada' }) as never)
  const [tile, other] = [{ id: 'rose' }, { id: 'rose' }]
  expect([tile, other].map(isFavorite)).toEqual([false, false])
  await expect.poll(() => customerStore().getCustomer()?.id).toBe('ada')
  setFavorite(tile, true)
  expect(isFavorite(other)).toBe(true)
})

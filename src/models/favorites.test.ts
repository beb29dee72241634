// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { expect, test, vi } from 'vitest'
import { register } from '../bridge/remote-function'
import { customerStore } from './customer-store'
import { isFavorite, setFavorite } from './favorites'

test('the first heart that is turned on a page shows in its other lists, too', async () => {
  const whoIsIt = vi.fn(async () => ({ id: 'ada' }) as never)
  register('Customer_getCustomer', whoIsIt)
  const [tile, other] = [{ id: 'rose' }, { id: 'rose' }]
  expect([tile, other].map(isFavorite)).toEqual([false, false])
  await expect.poll(() => whoIsIt.mock.calls.length).toBe(1)
  await expect.poll(() => customerStore().getCustomer()?.id).toBe('ada')
  setFavorite(tile, true)
  expect(isFavorite(other)).toBe(true)
})

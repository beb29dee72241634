// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { expect, test } from 'vitest'
import { register } from '../bridge/remote-function'
import { isFavorite, setFavorite } from './favorites'

test('the first heart that is turned on a page shows in its other lists, too', async () => {
  register('Customer_getCustomer', async () => ({ id: 'ada' }) as never)
  const answers = () => new Promise(resolve => setTimeout(resolve, 20))
  const [tile, other] = [{ id: 'rose' }, { id: 'rose' }]
  expect([tile, other].map(isFavorite)).toEqual([false, false])
  await answers()
  setFavorite(tile, true)
  await answers()
  expect(isFavorite(other)).toBe(true)
})

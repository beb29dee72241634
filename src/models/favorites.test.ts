// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { call, register } from '../bridge/remote-function'
import { customerStore } from './customer-store'
import { isFavorite, setFavoriteLocally } from './favorites'

test('a changed favourite shows in all lists of the page', async () => {
  const getCustomer = vi.fn(async () => ({ id: 'ada' }) as never)
  register('Customer_getCustomer', getCustomer)
  // Two records of one product: only `tile` is written to below, so `other` can change only
  // through the shared map.
  const [tile, other] = [{ id: 'rose' }, { id: 'rose' }]
  expect([tile, other].map(isFavorite)).toEqual([false, false])
  await expect.poll(() => getCustomer.mock.calls.length).toBe(1)
  // A change is stored under the shopper's id and the product's. Made before the customer is
  // known, it would get the key `undefined rose` and not be found under `ada rose`.
  await expect.poll(() => customerStore().getCustomer()?.id).toBe('ada')
  setFavoriteLocally(tile, true)
  expect(isFavorite(other)).toBe(true)
})

test('a list shows its favourites only to the shopper for whom it was loaded', async () => {
  const listed = { id: 'brut', customer_favorite: true, merchants: [] }
  const see = async (customer: { id: string } | null) => {
    await call('Customer_CustomerChanged', customer)
    // Each copy shares the `merchants` array, by which the first signed-in shopper, ada, is
    // remembered. As that array is empty, there is no store to ask for favourites.
    return isFavorite({ ...listed })
  }
  expect(await see({ id: 'ada' })).toBe(true)
  expect(await see(null)).toBe(false)
  expect(await see({ id: 'ines' })).toBe(false)
  expect(await see({ id: 'ada' })).toBe(true)
})

test('a list loaded before the sign-in shows the shopper’s favourites once they are loaded', async () => {
  // The first answer makes the load fail. The second lists only `cava`, so `port` stays false.
  const answers = [undefined, { result: 0, data: { products: [{ id: 'cava' }] } }]
  const ask = vi.fn(async () => answers.shift() as never)
  register('SDK_doJSON', ask)
  const merchants = [{ merchant_id: 'm/1' }] as never
  const see = () => ['cava', 'port'].map(id => isFavorite({ id, merchants }))
  await call('Customer_CustomerChanged', null)
  expect(see()).toEqual([false, false])
  expect(ask).not.toHaveBeenCalled()

  await call('Customer_CustomerChanged', { id: 'june' })
  // Must precede the load, so that its retry pause of 10,000 ms runs on the fake clock.
  vi.useFakeTimers()
  expect(see()).toEqual([false, false])
  // Drawing the list again sends no second request while the first one is pending or has just failed.
  await vi.advanceTimersByTimeAsync(100)
  expect([see(), ask.mock.calls.length]).toEqual([[false, false], 1])
  await vi.advanceTimersByTimeAsync(10_000)
  // The end of the pause sends nothing by itself: this call starts the second request.
  see()
  await vi.advanceTimersByTimeAsync(100)
  expect([see(), ask.mock.calls.length]).toEqual([[true, false], 2])
  vi.useRealTimers()
  expect(ask).toHaveBeenCalledWith(
    expect.objectContaining({ url: 'users/customer/merchant/m%2F1/favorite_products.json' }),
  )
})

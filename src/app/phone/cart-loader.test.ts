// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { beforeAll, expect, test, vi } from 'vitest'
import { storage } from '../../common/storage-service'
import type { Customer } from '../../models/customer'
import { merchantsService } from '../../models/merchants-service'
import { customerService } from '../../shopper/customer-service'
import { Router } from '../../view/router'
import { appRouter } from './app-router'
import { cartLoader } from './cart-loader'
import { currentStore } from './current-store'
import { orderFlow } from './order-flow'
import { phoneScreens } from './phone-screens'

// Runs once for the whole file: every `start()` adds listeners, so a second one would react twice
// to a change. The tests share this loader, the store and the shopper, and each begins with what
// the one before has left.
beforeAll(() => {
  for (const kind of ['debug', 'error'] as const)
    vi.spyOn(console, kind).mockImplementation(() => {})
  appRouter.provide(() => new Router(phoneScreens))
  vi.spyOn(merchantsService(), 'getMerchant').mockImplementation(async id => ({ id: id! }))
  storage().initWebMobile()
  cartLoader().start()
})

test('the stored cart loads for each new store and each new shopper', () => {
  const { cartService } = orderFlow()
  const calls: string[] = []
  const spies = [
    vi
      .spyOn(cartService, 'setMerchant')
      .mockImplementation(id => void calls.push(`empty for ${id}`)),
    vi.spyOn(cartService, 'load').mockImplementation(id => void calls.push(`load ${id}`)),
  ]
  // Returns the cart calls that `act` causes. It doesn't wait for promises, so a call counts only
  // if it happens synchronously.
  const callsAfter = (act: () => unknown) => {
    calls.length = 0
    act()
    // A copy, because the next round empties `calls` itself.
    return [...calls]
  }
  const shopper = customerService()

  // No cart is loaded before the app knows whether somebody is signed in.
  expect(callsAfter(() => currentStore().changeTo('a'))).toEqual(['empty for a'])
  // The customer's id is undefined before and after. The load comes from the sign-in status, which
  // is no longer unknown.
  expect(callsAfter(() => shopper.markSignedOut())).toEqual(['load a'])
  expect(callsAfter(() => shopper.customerLoggedIn({ id: 'june' } as Customer, 'cookie'))).toEqual([
    'load a',
  ])
  // A notification without a new id or status loads nothing.
  expect(callsAfter(() => shopper.notifyChange())).toEqual([])
  // If the login expires, the cart on the screen stays.
  expect(callsAfter(() => shopper.updateCustomer(null))).toEqual([])
  expect(callsAfter(() => currentStore().changeTo('b'))).toEqual(['empty for b', 'load b'])
  // The next test needs the real `setMerchant` and `load`.
  for (const spy of spies) spy.mockRestore()
})

test('what a guest puts into a store’s cart is still there after a sign-in at another store', async () => {
  const { cartService } = orderFlow()
  const store = currentStore()
  await store.changeTo('a')
  const option = { option_id: 'magnum', merchant_id: 'a', price: 40 }
  await cartService.tryToAdd({ product: { id: 'cava', option }, quantity: 2 })
  await store.changeTo('b')
  expect(cartService.cart.isCartEmpty()).toBe(true)
  customerService().customerLoggedIn({ id: 'ada' } as Customer, 'cookie')
  await store.changeTo('a')
  const lines = [{ id: 'cava', quantity: 2 }]
  // `CartLoader` doesn't wait for `load`, so the lines may appear after `changeTo` has finished.
  await vi.waitFor(() => expect(cartService.cart.getProductsList()).toMatchObject(lines))
})

test('after hours in the background, the cart of a signed-in shopper loads again', () => {
  const load = vi.spyOn(orderFlow().cartService, 'load').mockImplementation(() => {})
  customerService().customerLoggedIn({ id: 'ada' } as Customer, 'cookie')
  // Forgets a load that the sign-in itself may have caused.
  load.mockClear()
  vi.useFakeTimers({ toFake: ['Date'] })
  const isHidden = vi.spyOn(document, 'hidden', 'get')
  const loadsAfter = (absenceMs: number) => {
    // Hiding the page starts the stopwatch, then the clock moves on, and showing the page compares
    // the time with the limit of 60,000 ms.
    for (const hidden of [true, false]) {
      isHidden.mockReturnValue(hidden)
      document.dispatchEvent(new Event('visibilitychange'))
      vi.setSystemTime(Date.now() + absenceMs)
    }
    return load.mock.calls.length
  }
  // The count adds up over both calls: 1,000 ms is too short and leaves it at 0, an hour raises it
  // to 1.
  expect([loadsAfter(1000), loadsAfter(3_600_000)]).toEqual([0, 1])
})

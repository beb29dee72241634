// @vitest-environment jsdom
import '../../../stand-ins/own-messages'
import { beforeAll, expect, test, vi } from 'vitest'
import { storage } from '../../common/storage-service'
import type { Customer } from '../../models/customer'
import { merchants } from '../../models/merchants-service'
import { customerService } from '../../shopper/customer-service'
import { States } from '../../view/states'
import { cartLoader } from './cart-loader'
import { orderShell } from './order-shell'
import { phoneScreens } from './phone-screens'
import { phoneStates } from './phone-states'
import { currentStore } from './store-in-app'

beforeAll(() => {
  for (const kind of ['debug', 'error'] as const)
    vi.spyOn(console, kind).mockImplementation(() => {})
  phoneStates.provide(() => new States(phoneScreens))
  vi.spyOn(merchants(), 'getMerchant').mockImplementation(async id => ({ id: id! }))
  storage().initWebMobile()
  cartLoader().startFollowing()
})

test('the stored cart comes for whoever turns out to shop here, at every store', () => {
  const { owner } = orderShell()
  const done: string[] = []
  const spies = [
    vi.spyOn(owner, 'setMerchant').mockImplementation(id => void done.push(`empty for ${id}`)),
    vi.spyOn(owner, 'load').mockImplementation(id => void done.push(`load ${id}`)),
  ]
  const whatFollows = (act: () => unknown) => {
    done.length = 0
    act()
    return [...done]
  }
  const shopper = customerService()

  expect(whatFollows(() => currentStore().load('a'))).toEqual(['empty for a'])
  expect(whatFollows(() => shopper.markSignedOut())).toEqual(['load a'])
  expect(whatFollows(() => shopper.customerLoggedIn({ id: 'june' } as Customer, 'cookie'))).toEqual(
    ['load a'],
  )
  expect(whatFollows(() => shopper.notifyChange())).toEqual([])
  // A login that has run out, in the middle of an order.
  expect(whatFollows(() => shopper.updateCustomer(null))).toEqual([])
  expect(whatFollows(() => currentStore().load('b'))).toEqual(['empty for b', 'load b'])
  for (const spy of spies) spy.mockRestore()
})

test('what nobody has left at a store is there for whoever has signed in at another one', async () => {
  const { owner } = orderShell()
  const store = currentStore()
  await store.load('a')
  const option = { option_id: 'magnum', merchant_id: 'a', price: 40 }
  await owner.tryToAdd({ product: { id: 'cava', option }, quantity: 2 })
  await store.load('b')
  expect(owner.cart.isCartEmpty()).toBe(true)
  customerService().customerLoggedIn({ id: 'ada' } as Customer, 'cookie')
  await store.load('a')
  const hers = [{ id: 'cava', quantity: 2 }]
  await vi.waitFor(() => expect(owner.cart.getProductsList()).toMatchObject(hers))
})

// @vitest-environment jsdom
import '../../../stand-ins/own-messages'
import { expect, test, vi } from 'vitest'
import type { Customer } from '../../models/customer'
import { merchants } from '../../models/merchants-service'
import { customerService } from '../../shopper/customer-service'
import { States } from '../../view/states'
import { orderShell } from './order-shell'
import { ownCart } from './own-cart'
import { phoneScreens } from './phone-screens'
import { phoneStates } from './states'
import { currentStore } from './store-in-app'

test('the stored cart comes for whoever turns out to shop here, at every store', async () => {
  for (const kind of ['debug', 'error'] as const)
    vi.spyOn(console, kind).mockImplementation(() => {})
  phoneStates.provide(() => new States(phoneScreens))
  vi.spyOn(merchants(), 'getMerchant').mockImplementation(async id => ({ id: id! }))
  const { owner } = orderShell()
  const done: string[] = []
  vi.spyOn(owner, 'setMerchant').mockImplementation(id => void done.push(`empty for ${id}`))
  vi.spyOn(owner, 'load').mockImplementation(id => void done.push(`load ${id}`))
  // Returns a copy, because the next call empties the shared list.
  const whatFollows = (act: () => unknown) => {
    done.length = 0
    act()
    return [...done]
  }
  const shopper = customerService()
  ownCart()

  // The store is known but the shopper isn't, so the cart is emptied for `a` and nothing is loaded
  // yet.
  expect(whatFollows(() => currentStore().load('a'))).toEqual(['empty for a'])
  // The id is `undefined` before and after, but `isKnown` turns true, and that alone loads the
  // guest's cart.
  expect(whatFollows(() => shopper.nobodyFound())).toEqual(['load a'])
  // From nobody to `june` at the same store: her cart is loaded, and `setMerchant` isn't called,
  // because no other cart waits.
  expect(whatFollows(() => shopper.initCustomer({ id: 'june' } as Customer))).toEqual(['load a'])
  // Same id, same store: a mere notification must not load the cart again.
  expect(whatFollows(() => shopper.notifyChange())).toEqual([])
  // A login that has run out, in the middle of an order.
  expect(whatFollows(() => shopper.updateCustomer(null))).toEqual([])
  // The shopper is known to be nobody and that hasn't changed, so the new store alone causes both
  // steps, emptying first.
  expect(whatFollows(() => currentStore().load('b'))).toEqual(['empty for b', 'load b'])
})

// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../../stand-ins/shoppers'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { call } from '../../bridge/remote-function'
import { orvix } from '../../client/orvix'
import { Customer } from '../../models/customer'
import { customerStore } from '../../models/customer-store'
import { openCheckout, openPastOrder } from './order-popups'

const TICKET = {
  item_type: 'event_ticket',
  item_id: 'loire-tasting',
  item_description: 'Loire by the glass',
  item_quantity: 1,
} as const

let backend: Backend
beforeEach(async () => {
  backend = await startTestBackend()
  // With this, every test starts with a signed-in shopper who has one card, ending in 4242.
  // Without a card, the form would offer "Add Payment Method" in place of the order button.
  await (await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)).addCreditCard('visa-4242-12-2041')
})
afterEach(() => backend.close())

const getPopupText = () => document.querySelector('.payments-orders-popup')?.textContent
/**
 * Compares the whole text of the button, so a longer label that merely contains the name doesn't
 * match. Gives undefined while there is no such button.
 */
const findButton = (name: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent === name)
const pressEscape = () => document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))

test('the shopper can’t close the pop-up while the order is sent', async () => {
  const order = openCheckout(PROVIDENCE_ID, [TICKET], 'event-loire-tasting')
  // Fails both while the button is missing (undefined) and while it is disabled (true), so the
  // wait ends only when the order can be sent.
  await vi.waitFor(() => expect(findButton('Confirm Purchase')?.disabled).toBe(false))
  // The answer has to be held before the click. Then `purchase.isOrdering` is still true when
  // Escape is pressed, and `canDismiss` refuses to close the pop-up.
  const heldAnswers = backend.faults.holdAnswers('payments.placeOrder')
  findButton('Confirm Purchase')!.click()
  await heldAnswers.waitForRequests()
  pressEscape()
  heldAnswers.releaseAll()
  await vi.waitFor(() => expect(getPopupText()).toContain('You are all set'))
  // The order has its answer now, so the same key closes the pop-up, and `openCheckout` resolves
  // with the order although it was closed by Escape.
  pressEscape()
  expect(await order).toMatchObject({ order_items: [{ description: 'Loire by the glass' }] })

  // Without `isWanted`, `openCheckout` opens the pop-up before it first waits for anything, so
  // Escape can follow at once.
  const cancelled = openCheckout(PROVIDENCE_ID, [TICKET])
  pressEscape()
  await expect(cancelled).rejects.toBeUndefined()
})

test('after another sign-in, the pop-up shows the new shopper’s cards', async () => {
  const order = openCheckout(PROVIDENCE_ID, [TICKET])
  await vi.waitFor(() => expect(getPopupText()).toContain('4242'))
  const bea = await Customer.createUser({ ...SHOPPER_ADA, email: 'bea@example.com' }, PROVIDENCE_ID)
  void call('Customer_CustomerChanged', JSON.parse(JSON.stringify(bea)))
  await vi.waitFor(() => expect(getPopupText()).toContain('Add Your Payment Method'))
  await bea.addCreditCard('visa-1881-12-2041')
  // The shopper is the same and only the card tokens differ, so `Payer` loads just the cards
  // again.
  void call('Customer_CustomerChanged', JSON.parse(JSON.stringify(bea)))
  await vi.waitFor(() => expect(getPopupText()).toContain('1881'))
  await bea.logOut()
  void call('Customer_CustomerChanged', null)
  // This text needs a shopper who is known to be absent. After a failed request, the button would
  // say "Try again".
  await vi.waitFor(() => expect(getPopupText()).toContain('Login to Continue'))
  expect(getPopupText()).not.toContain('1881')
  pressEscape()
  await expect(order).rejects.toBeUndefined()
})

test('after a sign-out, the shopper’s order and card disappear', async () => {
  const ada = await orvix().currentUser()
  void call('Customer_CustomerChanged', { id: ada.data!.customer_user!.id } as never)
  await vi.waitFor(() => expect(customerStore().getCustomer()?.id).toBeDefined())
  const tickets = openPastOrder({ id: 'ada’s' })
  await vi.waitFor(() => expect(getPopupText()).toContain('Order #ada’s'))
  // A channel doesn't receive its own messages, but other channels of that name do, even in the
  // same window. So this one can play another tab.
  const tab = new BroadcastChannel('pellmora-customer')
  tab.postMessage('changed')
  // Nothing in the test closes this pop-up. It resolves because `openPastOrder` dismisses the
  // layers after a possible sign-out.
  await tickets

  const order = openCheckout(PROVIDENCE_ID, [TICKET])
  await vi.waitFor(() => expect(getPopupText()).toContain('4242'))
  await orvix().signOut()
  // With this request broken, the page can't find out who is signed in. The card must disappear
  // all the same, so `Payer` keeps treating the shopper as outdated.
  backend.faults.break('currentUser', 500)
  tab.postMessage('changed')
  await vi.waitFor(() => expect(findButton('Try again')).toBeDefined())
  expect(getPopupText()).not.toContain('4242')
  tab.close()
  pressEscape()
  await expect(order).rejects.toBeUndefined()
})

test('after the session has ended, the pop-up asks the shopper to sign in again', async () => {
  const order = openCheckout(PROVIDENCE_ID, [TICKET])
  await vi.waitFor(() => expect(findButton('Confirm Purchase')?.disabled).toBe(false))
  // The test sends no message about this sign-out. The pop-up learns of it when the order fails
  // and `reloadAfterFailure` asks for the current user.
  await orvix().signOut()
  findButton('Confirm Purchase')!.click()
  await vi.waitFor(() => expect(findButton('Login to Continue')).toBeDefined())
  pressEscape()
  await expect(order).rejects.toBeUndefined()
})

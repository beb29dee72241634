// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { PROVIDENCE } from '../../stand-ins/backend/shop/stores'
import { openBackend } from '../../stand-ins/open-backend'
import { ADA } from '../../stand-ins/shoppers'
import { call } from '../bridge/remote-function'
import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import { Customer } from '../models/customer'
import { customerStore } from '../models/customer-store'
import { EventAttendance } from './event-attendance'

let backend: Backend
let ada: Customer
beforeEach(async () => {
  backend = await openBackend()
  ada = await Customer.createUser(ADA, PROVIDENCE)
  await ada.addCreditCard('visa-4242-12-2041')
  customerStore()
  await tell(ada)
})
afterEach(() => backend.close())

async function tell(customer: Customer | null) {
  void call('Customer_CustomerChanged', JSON.parse(JSON.stringify(customer)))
  await vi.waitFor(() => expect(customerStore().getCustomer()?.id).toBe(customer?.id))
}

async function buyTicket(id: string) {
  const card = backend.shop.customers[0]!.cards[0]!.payment_method_token!
  const ticket = { item_type: 'event_ticket', item_id: id, item_quantity: 1 } as const
  await dataOrThrow(orvix().payments.placeOrder(PROVIDENCE, card, [ticket]))
}

test.each([
  ['that somebody comes', 'friday-pour', 'merchants.attendToEvent', 'attend'],
  ['which tickets somebody has', 'loire-tasting', 'payments.getSentOrders', 'openTickets'],
] as const)('%s is not told to whoever is there next', async (_, id, operation, tap) => {
  if (id === 'loire-tasting') await buyTicket(id)
  const { event } = (await dataOrThrow(orvix().merchants.getEvent(PROVIDENCE, id)))!
  const entry = new EventAttendance(PROVIDENCE, event)
  const answers = backend.faults.hold(operation)
  const stopFollowing = entry.followShopper()
  const tapped = entry[tap]()
  await answers.waitForRequests(entry.needsTickets ? 2 : 1)
  await ada.logOut()
  await tell(null)
  answers.releaseAll()
  await tapped
  expect([event.is_attending, entry.tickets]).toEqual([false, undefined])
  expect(document.body.textContent).not.toContain('Order #')
  stopFollowing()
})

test('who has bought tickets on another device meanwhile is shown them, and sold no more', async () => {
  const { event } = (await dataOrThrow(orvix().merchants.getEvent(PROVIDENCE, 'loire-tasting')))!
  const entry = new EventAttendance(PROVIDENCE, event)
  const leave = entry.followShopper()
  await vi.waitFor(() => expect(entry.hasLoaded).toBe(true))
  await buyTicket(event.id)
  void entry.openTickets()
  await vi.waitFor(() => expect(document.body.textContent).toContain('Order #'))
  leave()
})

test('nobody is asked to sign in because an answer got lost', async () => {
  const { event } = (await dataOrThrow(orvix().merchants.getEvent(PROVIDENCE, 'friday-pour')))!
  backend.faults.break('currentUser', 'dropped')
  await new EventAttendance(PROVIDENCE, event).attend()
  await vi.waitFor(() =>
    expect(document.body.textContent).toContain('Please check your connection'),
  )
  expect(document.body.textContent).not.toContain('Login to Continue')
})

test('who has gone on meanwhile is not asked to sign in for the event that she has left', async () => {
  await ada.logOut()
  const { event } = (await dataOrThrow(orvix().merchants.getEvent(PROVIDENCE, 'friday-pour')))!
  const entry = new EventAttendance(PROVIDENCE, event)
  const leave = entry.followShopper()
  const answer = backend.faults.hold('currentUser')
  const tapped = entry.attend()
  await answer.waitForRequests()
  leave()
  answer.releaseAll()
  await tapped
  expect(document.body.textContent).not.toContain('Login to Continue')
})

// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { call } from '../bridge/remote-function'
import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import { Customer } from '../models/customer'
import { customerStore } from '../models/customer-store'
import { EventAttendance } from './event-attendance'

let backend: Backend
let ada: Customer
beforeEach(async () => {
  backend = await startTestBackend()
  ada = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  await ada.addCreditCard('visa-4242-12-2041')
  customerStore()
  await setSignedInCustomer(ada)
})
afterEach(() => backend.close())

/** Signs this customer in on the page, or signs out with null. Resolves once the page knows. */
async function setSignedInCustomer(customer: Customer | null) {
  // The JSON round trip turns the model into plain data before it is sent; null stays null.
  void call('Customer_CustomerChanged', JSON.parse(JSON.stringify(customer)))
  await vi.waitFor(() => expect(customerStore().getCustomer()?.id).toBe(customer?.id))
}

/**
 * Orders straight from the backend, without telling any `EventAttendance`, so it acts like a
 * purchase on another device. The first customer must already have a card, which `beforeEach`
 * adds.
 */
async function buyTicket(id: string) {
  const card = backend.database.customers[0]!.cards[0]!.payment_method_token!
  const ticket = { item_type: 'event_ticket', item_id: id, item_quantity: 1 } as const
  await dataOrThrow(orvix().payments.placeOrder(PROVIDENCE_ID, card, [ticket]))
}

test.each([
  [
    'whether the previous shopper attends',
    'friday-pour',
    'merchants.attendToEvent',
    'toggleAttendance',
  ],
  [
    'which tickets the previous shopper has',
    'loire-tasting',
    'payments.getSentOrders',
    'openTicketsOrCheckout',
  ],
] as const)('after a sign-out, the next shopper does not see %s', async (_, id, operation, tap) => {
  if (id === 'loire-tasting') await buyTicket(id)
  const { event } = (await dataOrThrow(orvix().merchants.getEvent(PROVIDENCE_ID, id)))!
  const attendance = new EventAttendance(PROVIDENCE_ID, event)
  // Holding starts before `keepUpToDate`, because that call may already send the first ticket
  // request.
  const answers = backend.faults.holdAnswers(operation)
  const stopUpdates = attendance.keepUpToDate()
  const tapped = attendance[tap]()
  // With tickets, `keepUpToDate` sends one request and the tap a second, since no answer has yet
  // shown that the shopper is signed in. Without tickets, only the tap sends a request.
  await answers.waitForRequests(attendance.needsTickets ? 2 : 1)
  await ada.logOut()
  await setSignedInCustomer(null)
  answers.releaseAll()
  await tapped
  // The held answers belong to the shopper who has left. They arrive after `signOutCount` has
  // changed, so neither the attendance nor the order may be kept.
  expect([event.is_attending, attendance.ticketOrder]).toEqual([false, undefined])
  expect(document.body.textContent).not.toContain('Order #')
  stopUpdates()
})

test.each(['before', 'after'])(
  'a panel that opens again just %s the tap hides no ticket from another device, and sells no second one',
  async when => {
    const { event } = (await dataOrThrow(
      orvix().merchants.getEvent(PROVIDENCE_ID, 'loire-tasting'),
    ))!
    const attendance = new EventAttendance(PROVIDENCE_ID, event)
    const stopUpdates = attendance.keepUpToDate()
    // The first load has to end before the purchase. Otherwise its answer could already contain
    // the ticket, and the tap would not start from "signed in, without tickets".
    await vi.waitFor(() => expect(attendance.hasLoaded).toBe(true))
    await buyTicket(event.id)
    const tickets = backend.faults.holdAnswers('payments.getSentOrders')
    const reload = when === 'before' ? attendance.reload() : undefined
    if (reload) await tickets.waitForRequests()
    void attendance.openTicketsOrCheckout()
    // Request 1 is the reload's and request 2 the tap's in the "before" case; in the "after" case
    // it is the other way round. Waiting here fixes that order.
    await tickets.waitForRequests(reload ? 2 : 1)
    if (!reload) void attendance.reload()
    await tickets.waitForRequests(2)
    // Answer 1 is no longer the latest, yet its order is kept because none is known so far.
    // Keeping it also makes answer 2 outdated, so that one can't replace the order.
    tickets.answerRequest(1)
    await reload
    tickets.answerRequest(2)
    // Waits for either outcome, so that a wrongly opened checkout fails at the next line and not
    // by a timeout.
    await vi.waitFor(() => expect(document.body.textContent).toMatch(/Order #|Checkout/))
    expect(document.body.textContent).toContain('Order #')
    stopUpdates()
  },
)

test('no second ticket is sold while it is not known whether the shopper has one', async () => {
  const { event } = (await dataOrThrow(orvix().merchants.getEvent(PROVIDENCE_ID, 'loire-tasting')))!
  const attendance = new EventAttendance(PROVIDENCE_ID, event)
  const stopUpdates = attendance.keepUpToDate()
  await vi.waitFor(() => expect(attendance.hasLoaded).toBe(true))
  await buyTicket(event.id)
  // The refused load resets `wasSignedInAtLoad`, which calls off the checkout that the tap was
  // opening. The tap then checks the sign-in and asks for the tickets again; after a second
  // refusal it shows the failure.
  backend.faults.refuse('payments.getSentOrders', { result: 1 })
  void attendance.openTicketsOrCheckout()
  await vi.waitFor(() => expect(document.body.textContent).toContain("Couldn't find"))
  expect(document.body.textContent).not.toContain('Checkout')
  stopUpdates()
})

test('a signed-in shopper is not asked to sign in when the connection breaks', async () => {
  const { event } = (await dataOrThrow(orvix().merchants.getEvent(PROVIDENCE_ID, 'friday-pour')))!
  backend.faults.break('currentUser', 'dropped')
  // Works without `keepUpToDate`, as the event's page counts as open from the start. The sign-in
  // check comes before the attendance request, so the lost answer already ends the tap there.
  await new EventAttendance(PROVIDENCE_ID, event).toggleAttendance()
  await vi.waitFor(() =>
    expect(document.body.textContent).toContain('Please check your connection'),
  )
  expect(document.body.textContent).not.toContain('Login to Continue')
})

test('a shopper who has left the event’s page is not asked to sign in for it', async () => {
  await ada.logOut()
  const { event } = (await dataOrThrow(orvix().merchants.getEvent(PROVIDENCE_ID, 'friday-pour')))!
  const attendance = new EventAttendance(PROVIDENCE_ID, event)
  const stopUpdates = attendance.keepUpToDate()
  const answer = backend.faults.holdAnswers('currentUser')
  const tapped = attendance.toggleAttendance()
  await answer.waitForRequests()
  // The page closes while the sign-in check is still waiting. `toggleAttendance` passes a function
  // and not a value, so the check can find out afterwards that the dialog is no longer wanted.
  stopUpdates()
  answer.releaseAll()
  await tapped
  expect(document.body.textContent).not.toContain('Login to Continue')
})

test('a sold-out event opens no checkout', async () => {
  const { event } = (await dataOrThrow(orvix().merchants.getEvent(PROVIDENCE_ID, 'blind-tasting')))!
  const attendance = new EventAttendance(PROVIDENCE_ID, event)
  const stopUpdates = attendance.keepUpToDate()
  await vi.waitFor(() => expect(attendance.hasLoaded).toBe(true))
  // The shopper's tickets load once more before the message appears: somebody who already has a
  // ticket for a sold-out event gets to see their order instead.
  await attendance.openTicketsOrCheckout()
  await vi.waitFor(() => expect(document.body.textContent).toContain('This event is sold out.'))
  expect(document.body.textContent).not.toContain('Checkout')
  stopUpdates()
})

/*
 * Runs `Purchase` with the calls of `createTicketOrGiftCardApi` against a test backend that is
 * started anew for each test. A test loads prices, confirms, and compares what the purchase shows
 * with the orders in the backend's database. `backend.faults` holds back, drops or refuses
 * answers, which fixes the moment at which something else happens. A second purchase of the same
 * item plays the page after a reload, or another tab.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../../stand-ins/shoppers'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { orvix } from '../../client/orvix'
import type { OrderItemRecord } from '../../client/records/item-order'
import { Customer } from '../customer'
import { createTicketOrGiftCardApi, getPaymentCard, quantityChoices } from './item-purchase-api'
import { Purchase } from './purchase'

const TICKET: OrderItemRecord = {
  item_type: 'event_ticket',
  item_id: 'loire-tasting',
  item_description: 'Loire by the glass',
  item_quantity: 1,
}
/**
 * Only the type and the id differ from the ticket, so the quantity is 1 here too.
 */
const GIFT_CARD: OrderItemRecord = { ...TICKET, item_type: 'gift_card', item_id: 'gift-50' }

let backend: Backend
/**
 * Purchases read this variable through a callback, so a test signs the shopper out by setting it
 * to undefined.
 */
let ada: Customer | undefined
beforeEach(async () => {
  backend = await startTestBackend()
  ada = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  await ada.addCreditCard('visa-4242-12-2041')
})
afterEach(() => backend.close())

function createPurchase(item: OrderItemRecord) {
  // Without a reference the purchase gets no `findPlacedOrders`, so a gift card's lost order can't
  // be looked up.
  const reference = item.item_type === 'event_ticket' ? `event-${item.item_id}` : undefined
  const purchaseApi = createTicketOrGiftCardApi(orvix().payments, PROVIDENCE_ID, [item], reference)
  return new Purchase(
    purchaseApi,
    [item],
    () => ada && { id: ada.id!, card: getPaymentCard(ada)?.token },
  )
}

/**
 * A failed preview doesn't throw here: the purchase then has no rows and keeps the reason in
 * `problem`.
 */
async function createPricedPurchase(item: OrderItemRecord) {
  const purchase = createPurchase(item)
  await purchase.loadPrices()
  return purchase
}

const getTotal = (purchase: ReturnType<typeof createPurchase>) => purchase.billRows?.at(-1)?.value
/**
 * The newest order comes first.
 */
const getPlacedOrders = () => backend.database.customers[0]!.ticketAndGiftCardOrders

test('a purchase can be confirmed only when the prices of the newest quantity have loaded', async () => {
  const previews = backend.faults.holdAnswers('payments.previewOrder')
  const purchase = createPurchase(TICKET)
  // Each quantity differs from the one last requested, so each change sends its own request.
  const changes = [1, 2, 3].map(item_quantity =>
    purchase.changeSelection([{ ...TICKET, item_quantity }]),
  )
  await previews.waitForRequests(3)
  // Only the request for 3 tickets is answered: 3 × $37.45 = $112.35.
  previews.answerRequest(3)
  await changes[2]
  expect([getTotal(purchase), purchase.canConfirm]).toEqual(['$112.35', true])
  // The answers for 1 and 2 tickets arrive now. They are no longer the latest, so they must not
  // replace the total.
  previews.releaseAll()
  await Promise.all(changes)
  expect(getTotal(purchase)).toBe('$112.35')

  const soldOut = purchase.changeSelection([{ ...TICKET, item_quantity: 25 }])
  // The old rows stay visible while the new ones load, but they belong to 3 tickets and not to 25,
  // so confirming is blocked.
  expect([getTotal(purchase), purchase.canConfirm]).toEqual(['$112.35', false])
  await soldOut
  expect([getTotal(purchase), purchase.canConfirm]).toEqual([undefined, false])
  expect(purchase.problem).toBe('Only 12 tickets are left.')

  await purchase.changeSelection([{ ...TICKET, item_quantity: 2 }])
  await purchase.confirm()
  expect(purchase.order).toMatchObject({ order_items: [{ number_of_units: 2 }] })
  // Covers previews as well as the order, since both carry `order_items`.
  const sent = backend.requests.flatMap(({ parameters }) => parameters.order_items ?? [])
  expect(JSON.stringify(sent)).not.toContain('description')
})

test('a changed price is shown before anything is ordered', async () => {
  const purchase = await createPricedPurchase(TICKET)
  backend.database.getEvent(TICKET.item_id).tickets!.price = 40
  await purchase.confirm()
  expect([getPlacedOrders().length, getTotal(purchase)]).toEqual([0, '$42.80'])
  expect(purchase.problem).toContain('price has changed')
  // The first tap has put the new rows on the bill, so this one compares $42.80 with $42.80 and
  // the order goes out.
  await purchase.confirm()
  expect([getPlacedOrders().length, purchase.problem]).toEqual([1, ''])
})

test('nothing is ordered if the shopper chooses another card right after the tap', async () => {
  const purchase = await createPricedPurchase(TICKET)
  const previews = backend.faults.holdAnswers('payments.previewOrder')
  const tap = purchase.confirm()
  // The tap has already noted the first card. The other is chosen while the prices reload, so the
  // comparison of buyers after that fails.
  await previews.waitForRequests()
  await ada!.addCreditCard('amex-0005-03-2032')
  ada!.cardChoice = { type: 'token', val: ada!.creditCards[1]!.token }
  previews.releaseAll()
  await tap
  expect([getPlacedOrders().length, purchase.canConfirm]).toEqual([0, true])
})

test('an order whose answer is lost is found in the store’s list, which has tickets but no gift cards', async () => {
  // The backend still stores the order; only its answer gets lost.
  backend.faults.break('payments.placeOrder', 'dropped')
  const tickets = await createPricedPurchase(TICKET)
  await tickets.confirm()
  expect(tickets.order?.id).toBe(getPlacedOrders()[0]!.order.id)

  const card = await createPricedPurchase(GIFT_CARD)
  await card.confirm()
  backend.faults.heal()
  expect([card.order, card.orderingState]).toEqual([undefined, 'unanswered'])
  expect(card.problem).toContain('receipt')
  const afterReload = await createPricedPurchase(GIFT_CARD)
  // Without `true` the open order is only looked for. The count stays at 2: one ticket order and
  // one gift card order.
  await afterReload.confirm()
  expect([getPlacedOrders().length, afterReload.orderingState]).toEqual([2, 'unanswered'])
  // After 25 hours the unanswered order no longer holds up a new one.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 25 * 60 * 60_000)
  expect(afterReload.orderingState).toBe('ready')
  clock.mockRestore()
  // With the real clock back, the order counts as unanswered again, so it takes `true` to send
  // another.
  await afterReload.confirm(true)
  expect([getPlacedOrders().length, afterReload.order?.id]).toEqual([
    3,
    getPlacedOrders()[0]!.order.id,
  ])
})

test('shoppers who bought the last tickets before a reload see their order, not "sold out"', async () => {
  const lastTwo = { ...TICKET, item_id: 'agave-evening', item_quantity: 2 }
  const held = backend.faults.holdAnswers('payments.placeOrder')
  const beforeReload = await createPricedPurchase(lastTwo)
  // Not awaited, because its answer is held back. The order itself reaches the backend and takes
  // the last two tickets.
  void beforeReload.confirm()
  await held.waitForRequests()
  const purchase = await createPricedPurchase(lastTwo)
  expect([purchase.hasCurrentPrices, purchase.orderingState]).toEqual([false, 'unanswered'])
  // Confirming works without prices here, because an unanswered order of tickets can be looked
  // for. Even with `true`, the earlier order is found before a new one is sent.
  await purchase.confirm(true)
  expect([purchase.order?.id, purchase.problem]).toEqual([getPlacedOrders()[0]!.order.id, ''])
})

test('an order of tickets from before a reload is found, also if the price has changed since', async () => {
  const held = backend.faults.holdAnswers('payments.placeOrder')
  void (await createPricedPurchase(TICKET)).confirm()
  await held.waitForRequests()
  const purchase = await createPricedPurchase(TICKET)
  backend.database.getEvent(TICKET.item_id).tickets!.price = 40
  // The price check stores its message about the change, but an outcome with an order replaces it,
  // so `problem` ends up empty.
  await purchase.confirm(true)
  expect([purchase.order?.id, purchase.problem]).toEqual([getPlacedOrders()[0]!.order.id, ''])
})

test('only one order is placed if the shopper taps twice in one tab and once in another', async () => {
  const [purchase, other] = await Promise.all([
    createPricedPurchase(TICKET),
    createPricedPurchase(TICKET),
  ])
  expect([purchase.canConfirm, other.canConfirm]).toEqual([true, true])
  // The second call finds `isOrdering` set and returns at once.
  await Promise.all([purchase.confirm(), purchase.confirm()])
  await other.confirm()
  expect(other.problem).toContain('has your last order')
  expect(getPlacedOrders()).toHaveLength(1)
  // The shopper has now been told of the first order, so another tap counts as a wish for one
  // more.
  await other.confirm()
  expect(getPlacedOrders()).toHaveLength(2)
})

test('a refused card is reported, and after the sign-out the order is hidden', async () => {
  const purchase = await createPricedPurchase(TICKET)
  backend.faults.refuse('payments.placeOrder', { result: 20, description: 'Declined.' })
  await purchase.confirm()
  // A refusal is an answer too, so no order stays open and the shopper can try again.
  expect([purchase.problem, purchase.canConfirm]).toEqual(['Declined.', true])
  backend.faults.heal()
  await purchase.confirm()
  expect(purchase.order).toBeDefined()
  // The outcome is kept with its buyer's id, which no longer matches when nobody is signed in.
  ada = undefined
  expect([purchase.order, purchase.problem, purchase.canConfirm]).toEqual([undefined, '', false])
})

test('the first item decides how many a shopper can buy: 1 gift card, or up to 25 tickets', () => {
  expect(quantityChoices([GIFT_CARD, TICKET])).toEqual([1])
  expect(quantityChoices([TICKET, GIFT_CARD])).toHaveLength(25)
})

// "applePay" is no card's token, so the search falls through to the default card.
test.each([
  ['the chosen card', 'visa', 'visa'],
  ['the default card, if a wallet is chosen', 'applePay', 'amex'],
])('an item is paid with %s', (_, val, token) => {
  const creditCards = [{ token: 'visa' }, { token: 'amex', default: true }] as never
  expect(getPaymentCard({ creditCards, cardChoice: { val } })?.token).toBe(token)
  expect(getPaymentCard({ creditCards: [] })).toBeUndefined()
})

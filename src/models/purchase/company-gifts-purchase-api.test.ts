/*
 * Runs whole checkouts for company gifts against a test backend and compares what the shopper sees
 * with what the backend has stored. Each test opens a checkout, which uploads recipients to the
 * current corporate order, and then confirms the purchase. The tests after the first disturb this
 * path with a lost or held answer, a changed list of recipients, or an order that was placed
 * elsewhere. The backend and the customer are new for each test.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../../stand-ins/shoppers'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { createCallsFromTable } from '../../client/create-calls-from-table'
import { corporateOrders } from '../../client/operations/without-cart'
import { orvix } from '../../client/orvix'
import { CorporateCartContent } from '../corporate-cart-content'
import { CorporateOrderModel } from '../corporate-order'
import { Customer } from '../customer'
import { CompanyGiftsPurchaseApi, toGiftsSelection } from './company-gifts-purchase-api'
import { Purchase } from './purchase'

const RECIPIENTS = ['Ines', 'Tobias', 'Mara'].map(name => ({
  name,
  email: `${name}@mail.example`,
  phone_number: '',
  address: '40 Quillmoor Lane, Providence, RI 02903',
  gift_note: '',
}))

const option = (option_id: string, price: number) => ({ option_id, price })
/**
 * Without the wrap, one recipient's gift costs 2 × 18.99 + 44.99 = 82.97 dollars; the wrap's fee
 * of 4 makes up the difference to 86.97.
 */
const GIFTS = new CorporateCartContent({
  offer_type: 'delivery',
  // This sum includes the gift wrap. Company gifts come without it, so their price must not be this sum.
  sub_total: 86.97,
  products: [
    {
      id: 'vellorotta-barbera',
      merchant_id: PROVIDENCE_ID,
      quantity: 2,
      option: {
        ...option('vellorotta-barbera-750ml-pvd', 18.99),
        selected_product_modifiers: [{ id: 'wrap', title: 'Gift wrap', fee: 4 }],
      },
      merchants: [
        { merchant_id: PROVIDENCE_ID, product_options: [option('small', 9), option('large', 99)] },
      ],
    },
    {
      id: 'delorvaux-brut',
      merchant_id: PROVIDENCE_ID,
      quantity: 1,
      option: option('delorvaux-brut-750ml-pvd', 44.99),
    },
  ],
})

const corporateOrderCalls = createCallsFromTable(orvix(), corporateOrders)
let backend: Backend
let customerId: string
beforeEach(async () => {
  backend = await startTestBackend()
  customerId = (await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)).id!
})
afterEach(() => backend.close())

/**
 * Until the current order is placed, a second call uploads its recipients to that same order,
 * which is how a test changes the list behind an open checkout.
 */
async function openCheckout(recipients = RECIPIENTS) {
  const current = await corporateOrderCalls.getCurrentOrder(PROVIDENCE_ID)
  const { data } = await corporateOrderCalls.uploadRecipients(
    PROVIDENCE_ID,
    current.data!.id,
    recipients,
  )
  const purchaseApi = new CompanyGiftsPurchaseApi(
    corporateOrderCalls,
    PROVIDENCE_ID,
    customerId,
    new CorporateOrderModel(data!),
  )
  // The card can stay empty, because `placeOrder` of this API uses only the cart from the
  // selection.
  const purchase = new Purchase(purchaseApi, toGiftsSelection(GIFTS, purchaseApi.order), () => ({
    id: customerId,
    card: '',
  }))
  await purchase.loadPrices()
  return { purchaseApi, purchase }
}

/**
 * An order exists as soon as it has recipients, so only those with gifts count as placed.
 */
const getPlacedOrders = () =>
  backend.database.customers[0]!.corporateOrders.filter(({ gifts }) => gifts)
/**
 * The total is the last row of the bill, after the number of recipients.
 */
const getTotal = (purchase: Purchase<never, never>) => purchase.billRows?.at(-1)?.value

test('each recipient gets all products of the cart, at the price that was shown', async () => {
  const { purchase } = await openCheckout()
  // Three recipients at 82.97 dollars each make 248.91; with the wrap it would be 260.91.
  expect(getTotal(purchase as never)).toBe('$248.91')
  await purchase.confirm()
  expect(getPlacedOrders()).toMatchObject([
    { gifts: ['2 vellorotta-barbera', '1 delorvaux-brut'], total: 248.91 },
  ])
  expect(GIFTS.firstProduct?.priceRange).toBeUndefined()
})

test('gifts are ordered only once if the store’s answer is lost', async () => {
  // The backend gets this order although its answer is lost, so the purchase has to find it by
  // asking for the order again.
  backend.faults.break('corporateOrders.placeOrder', 'dropped')
  const { purchase } = await openCheckout()
  await purchase.confirm()
  expect([purchase.order?.id, purchase.problem]).toEqual([getPlacedOrders()[0]?.record.id, ''])

  const held = backend.faults.holdAnswers('corporateOrders.placeOrder')
  const beforeReload = await openCheckout()
  // Not awaited, because the answer is held back. The next line waits until the request has
  // arrived, so that the second checkout opens after it.
  void beforeReload.purchase.confirm()
  await held.waitForRequests()
  const afterReload = await openCheckout()
  expect(afterReload.purchaseApi.order.id).not.toBe(beforeReload.purchaseApi.order.id)
  await afterReload.purchase.confirm(true)
  // The two orders are the one from the first half and the held one. The new checkout finds the
  // latter by the id that `placeOrder` stored before sending, and its own order is never placed.
  expect([getPlacedOrders().length, afterReload.purchase.order?.id]).toEqual([
    2,
    beforeReload.purchaseApi.order.id,
  ])
})

test('a list of recipients that was changed elsewhere is shown before anything is ordered', async () => {
  const { purchaseApi, purchase } = await openCheckout()
  await openCheckout([
    { ...RECIPIENTS[0]!, address: '9 Gull Steps, Newport, RI 02840' },
    ...RECIPIENTS.slice(1),
  ])
  await purchase.confirm()
  expect([getPlacedOrders().length, purchase.problem]).toEqual([0, purchaseApi.priceChangedText])
  // The failed confirmation has already put the reloaded order into `purchaseApi`, so this
  // selection carries the digest of the new list and the next confirmation goes through.
  await purchase.changeSelection(toGiftsSelection(GIFTS, purchaseApi.order))
  await purchase.confirm()
  expect([getPlacedOrders().length, purchase.problem]).toEqual([1, ''])
})

test('gifts that a colleague has ordered meanwhile are not ordered again', async () => {
  const { purchaseApi, purchase } = await openCheckout()
  await corporateOrderCalls.placeOrder(
    PROVIDENCE_ID,
    purchaseApi.order.id,
    toGiftsSelection(GIFTS, purchaseApi.order).cart,
  )
  const sent = () => backend.requests.filter(({ operation }) => operation?.endsWith('placeOrder'))
  await purchase.confirm()
  // The one request is the colleague's direct call: the reload before ordering finds the order
  // placed and refuses.
  expect([sent().length, purchase.problem]).toEqual([1, 'This order has been placed already.'])
})

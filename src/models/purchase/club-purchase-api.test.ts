// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../../stand-ins/shoppers'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { createCallsFromTable } from '../../client/create-calls-from-table'
import { wineClubs } from '../../client/operations/without-cart'
import { orvix } from '../../client/orvix'
import type { ClubAddonRecord } from '../../client/records/club'
import { ClubModel } from '../club-model'
import { Customer } from '../customer'
import { getClubBill } from './club-prices'
import { ClubPurchaseApi, type MembershipSelection } from './club-purchase-api'
import { Purchase } from './purchase'

/**
 * Picking up adds no fee row to the bill and is ordered here without an address, so this is the
 * smallest selection the tests can buy with.
 */
const PICKUP: MembershipSelection = { order: { offer_type: 'pick_up' } }

let backend: Backend
let ada: Customer
// Each test starts its own backend and signs Ada up there as the first customer. `getMemberships`
// relies on that position, and `openCheckout` needs her card to exist already.
beforeEach(async () => {
  backend = await startTestBackend()
  ada = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  await ada.addCreditCard('visa-4242-12-2041')
})
afterEach(() => backend.close())

/**
 * The club starts with nothing but an id, so `reload` has to come before `loadPrices`: the bill is
 * computed from the club's amounts and add-ons. The card is read once, when the checkout opens.
 */
async function openCheckout(selection = PICKUP) {
  const calls = createCallsFromTable(orvix(), wineClubs)
  const purchaseApi = new ClubPurchaseApi(
    calls,
    PROVIDENCE_ID,
    new ClubModel({ id: 'everyday-four' }),
  )
  await purchaseApi.reload()
  const card = ada.creditCards[0]!.token
  const purchase = new Purchase(purchaseApi, selection, () => ({ id: ada.id!, card }))
  await purchase.loadPrices()
  return { purchaseApi, purchase }
}

/**
 * Reads the backend's own database instead of the client's models, so the tests see what was
 * really stored.
 */
const getMemberships = () => [...backend.database.customers[0]!.clubMemberships.values()]

test('the store gets plan, address, duration and recipient, at the price that was shown', async () => {
  const { purchase } = await openCheckout({
    order: { offer_type: 'delivery' },
    address_id: (await ada.addDeliveryAddress({ street_address: '1 Elm St' })).data?.new_address
      ?.id,
    fulfiller: `${PROVIDENCE_ID}_merchant`,
    addons: [{ id: 'cheese' }],
    limited_cycles: 3,
    gift_info: { is_a_gift: true, name: 'Ines', phone_number: '4015550187', email: 'i@x.example' },
  })
  await purchase.confirm()
  expect(purchase.order?.number).toMatch(/-/)
  const [membership] = getMemberships()
  // The store keeps the add-on "cheese" as the plan's description, `limited_cycles` as `cycles`,
  // and only the recipient's name as `gift`.
  expect(membership?.signUpChoices).toMatchObject({
    plan: 'With a piece of cheese',
    cycles: 3,
    gift: 'Ines',
  })
  // The last row of the bill is the total. Texts are compared, so the stored amount must print
  // with two decimals, as `formatMoney` does.
  expect(purchase.billRows?.at(-1)?.value).toBe(`$${membership?.total_amount}`)
})

test('if the answer to an order is lost, the membership is found and not ordered twice', async () => {
  const { purchase, purchaseApi } = await openCheckout()
  backend.faults.break('wineClubs.subscribe', 'dropped')
  await purchase.confirm()
  // The order has the club's id because the membership is recognised from the club's record, not
  // from an answer to the order.
  expect([purchase.order?.id, purchase.problem]).toEqual(['everyday-four', ''])
  expect([getMemberships().length, purchaseApi.club.isSubscribed]).toEqual([1, true])
})

test('a shopper who has joined on another device is told so, and nothing is ordered', async () => {
  const { purchase, purchaseApi } = await openCheckout()
  const before = purchase.billRows
  await purchase.changeSelection({ ...PICKUP, addons: [{ id: 'cheese' }] })
  expect(purchase.billRows).not.toEqual(before)
  // This call bypasses `purchase`, whose club was loaded earlier and still counts Ada as no member
  // when she confirms.
  await createCallsFromTable(orvix(), wineClubs).subscribe(PROVIDENCE_ID, 'everyday-four', {
    ...PICKUP,
    customer: { payment_token: ada.creditCards[0]!.token! },
  })
  await purchase.confirm()
  expect([purchase.order, purchase.problem]).toEqual([undefined, purchaseApi.alreadyOwnedText])
  // The one expected request is the direct call above; a second one would come from `confirm`.
  const sent = backend.requests.filter(({ operation }) => operation === 'wineClubs.subscribe')
  expect(sent).toHaveLength(1)
})

/**
 * The amounts are subtotal, tax and total, in that order. The description doubles as the id by
 * which a selection names the add-on.
 */
const createAddon = (description: string, amounts: [number, number, number], more = {}) => {
  const [subtotal_amount, tax_amount, total_amount] = amounts
  return { id: description, description, subtotal_amount, tax_amount, total_amount, ...more }
}
const delivery = createAddon('Delivery', [5, 0.4, 5.4], { is_delivery_fee: true })
const shipping = createAddon('Shipping Fee', [9, 0.6, 9.6])
// In the backend's records, the plans that a member can choose are add-ons of the club.
const plan = createAddon('Six bottles', [60.1, 4.2, 64.3], { is_selectable: true })
/**
 * Every member pays for an active add-on, so its $3.21 is already in the club's total of 35.31 and
 * its row shows the amount with tax.
 */
const breakageCover = createAddon('Breakage cover', [3, 0.21, 3.21], { active: true })

// Delivery adds its tax and total to the club's: 2.10 + 0.40 = 2.50 and 32.10 + 5.40 = 37.50. In
// the last case 35.31 + 64.30 = 99.61, and without a shipping add-on the fee row stays, at $0.00.
test.each<[string, ClubAddonRecord[], MembershipSelection, string]>([
  ['pick-up', [delivery, shipping], PICKUP, 'Subtotal $30.00, Tax Amount $2.10, Total $32.10'],
  [
    'delivery',
    [delivery],
    { order: { offer_type: 'delivery' } },
    'Subtotal $30.00, Tax Amount $2.50, Delivery Fee $5.00, Total $37.50',
  ],
  [
    'shipping that costs nothing, with a plan',
    [breakageCover, plan],
    { order: { offer_type: 'shipping' }, addons: [{ id: plan.id }] },
    'Subtotal $30.00, Breakage cover $3.21, Six bottles $60.10, Tax Amount $6.30, Shipping Fee $0.00, Total $99.61',
  ],
])('a bill for %s', (_, addons, selection, bill) => {
  // The backend may send amounts as texts.
  const club = new ClubModel({
    id: 'c',
    amount: '30.00',
    tax_amount: '2.10',
    total_amount: addons.includes(breakageCover) ? 35.31 : 32.1,
    addons,
  })
  const rows = getClubBill(club, selection).map(({ title, value }) => `${title} ${value}`)
  expect(rows.join(', ')).toBe(bill)
})

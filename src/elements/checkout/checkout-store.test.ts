// @vitest-environment jsdom
import '../../../stand-ins/own-messages'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE } from '../../../stand-ins/backend/shop/stores'
import { openBackend } from '../../../stand-ins/open-backend'
import { ADA } from '../../../stand-ins/shoppers'
import { call, register } from '../../bridge/remote-function'
import { orvix } from '../../client/orvix'
import { Customer } from '../../models/customer'
import { CheckoutStore, checkoutStoreFor } from './checkout-store'

let backend: Backend
let ada: Customer
beforeEach(async () => {
  backend = await openBackend()
  ada = await Customer.createUser(ADA, PROVIDENCE)
  // In these tests a lone saved card acts as the default payment, so the payment question starts
  // out answered although nobody has chosen a card.
  await ada.addCreditCard('visa-4242-12-2041')
})
afterEach(() => backend.close())

/**
 * The JSON round trip passes a detached copy. Later changes to `ada` stay invisible to the store
 * until the next report, and each report brings a new object, which the store can tell apart from
 * the record it had when the shopper last answered.
 */
const reportCustomer = (customer: Customer | null) =>
  call('Customer_CustomerChanged', JSON.parse(JSON.stringify(customer)))

register('SDK_doJSON', ({ method, url, data }) => orvix()._doJSON(method, url, data))

/**
 * Does what the account's window does on a page: reports the changed customer first, and then the added card.
 */
register('Customer_dispatchAction', async ({ action_name, action_params }) => {
  if (action_name === 'addCreditCard') {
    // A result other than 0 becomes a rejection, which is how `addCard('declined')` fails in the
    // tests below.
    const answer = await ada.addCreditCard(action_params.nonce)
    if (answer.result !== 0) throw { message: answer.description }
    await reportCustomer(ada)
    void call('Customer_CustomerCreditCardAdded', answer as never)
  }
  if (action_name === 'changePhoneNumber')
    await ada.updateCustomer('phone_number', action_params.number)
})

const analytics = vi.fn()
register('Analytics_dispatchAction', async action => analytics(action) as never)

/**
 * No view renders here, so `updatePurchase` is called by hand. Its first call with a known
 * customer only notes who the sale was loaded for; a later call with another customer id loads the
 * sale again.
 */
async function open(context: string, contextId: string) {
  const store = new CheckoutStore({ merchantId: PROVIDENCE, context, contextId })
  await store.load()
  await reportCustomer(ada)
  store.updatePurchase()
  return store
}
const titles = (store: CheckoutStore) => store.steps.map(({ title }) => title)
/**
 * A step that can't be opened yet never counts as missing, so questions that wait for the offer
 * type don't appear in this list.
 */
const missingAnswers = (store: CheckoutStore) =>
  store.steps.filter(({ isMissing }) => isMissing).map(({ title }) => title)
const placedOrders = () => backend.shop.customers.flatMap(({ itemOrders }) => itemOrders)

test('a shopper’s answers are gone after the sign-out', async () => {
  const store = await open('gift-card', 'gift-any')
  store.choose({ gift_price: '60', gift_data: { is_a_gift: true, name: 'Ines' } })
  expect(titles(store)).toEqual([
    "Yes, It's a gift For Ines",
    '$60 Gift Card',
    'Payment: Credit Card ****4242',
  ])
  const questions = [
    'Are you purchasing a gift to someone?',
    'Select Gift Price',
    'Choose payment method',
  ]
  // Keeping `resolve` lets the test sign the shopper out while `addCard` still waits for the
  // nonce.
  let tokenize!: (nonce: string) => void
  const adding = store.addCard(
    new Promise(resolve => {
      tokenize = resolve
    }),
  )
  await reportCustomer(null)
  tokenize('visa-0341-12-2041')
  await adding
  // The one card is from the setup: `addCard` saw that the shopper had changed and stopped before
  // sending the nonce.
  expect(ada.creditCards).toHaveLength(1)
  expect(titles(store)).toEqual(questions)
  await reportCustomer(await Customer.createUser({ ...ADA, email: 'bea@example.com' }, PROVIDENCE))
  // The price belongs to the store and survives the change of shopper, while the gift recipient
  // and the card belong to the shopper and are gone.
  expect(titles(store)).toEqual([questions[0], '$60 Gift Card', questions[2]])
})

test.each([
  ['a phone number', { phone_number: '401 555 018' }],
  ['an e-mail address', { email: 'ines@' }],
  ['a name', { name: ' ' }],
])('a gift cannot be bought for a recipient without %s', async (_, wrong) => {
  const store = await open('gift-card', 'gift-50')
  const ines = {
    is_a_gift: true,
    name: 'Ines',
    phone_number: '(401) 555-0187',
    email: 'i@x.example',
  }
  store.choose({ gift_data: { ...ines, ...wrong } })
  // The saved card already answers the payment question, so the single missing answer is the gift
  // with its one wrong field.
  expect(missingAnswers(store)).toHaveLength(1)
  store.choose({ gift_data: ines })
  expect(missingAnswers(store)).toEqual([])
  // The recipient's details stay filled in, but the order has to name the shopper once the
  // purchase is no longer a gift.
  store.choose({ gift_data: { ...ines, is_a_gift: false } })
  await vi.waitFor(() => expect(store.canBuy).toBe(true))
  await store.buy()
  expect(placedOrders()).toMatchObject([{ gift: { to: ADA.name, email: ADA.email } }])
})

test('a new card is used for the payment, and a refused one shows why', async () => {
  const store = await open('event', 'loire-tasting')
  await expect(store.addCard('declined')).rejects.toMatchObject({
    message: 'The card was declined.',
  })
  // Unlike the declined nonce, this card can be saved to the account; the refusal comes only when
  // the order is placed.
  await store.addCard('visa-0341-12-2041')
  expect(titles(store)).toEqual(['Payment: Credit Card ****0341'])
  await store.buy()
  expect([placedOrders(), store.purchase?.problem]).toEqual([
    [],
    'Your bank did not accept this payment.',
  ])
  store.choose({ eventTickets: 2, credit_card: store.customer?.creditCards?.[0] })
  // A changed selection blocks buying until the purchase has caught up with it, hence the wait on
  // the next line.
  expect(store.canBuy).toBe(false)
  await vi.waitFor(() => expect(store.canBuy).toBe(true))
  await store.buy()
  expect(store.purchase?.order).toMatchObject({ order_items: [{ number_of_units: 2 }] })
  // The last price row is the total as text. Dropping its first character turns a value such as
  // "$60.00" into 60.
  const total_amount = Number(store.purchase?.prices?.at(-1)?.value?.slice(1))
  const sale = { order_id: 'loire-tasting', total_amount }
  await vi.waitFor(() =>
    expect(analytics).toHaveBeenLastCalledWith({
      action_name: 'purchase',
      action_params: expect.objectContaining(sale),
    }),
  )
})

test('while the form for a new card is open, the old card does not pay', async () => {
  const store = await open('event', 'loire-tasting')
  await vi.waitFor(() => expect(store.canBuy).toBe(true))
  const question = ['Choose payment method']
  store.openForm('credit_card')
  expect([missingAnswers(store), store.canBuy]).toEqual([question, false])
  await expect(store.addCard('declined')).rejects.toThrow()
  expect(missingAnswers(store)).toEqual(question)
  const adding = store.addCard('visa-1111-12-2041')
  // Pretends that an earlier attempt, for which the page no longer waits, succeeds now.
  const former = { token: 'former', last_4: '9999' }
  void call('Customer_CustomerCreditCardAdded', { data: { new_card: former } } as never)
  await adding
  // The title would end in 9999 if the message about the former card had been taken as the answer
  // to this attempt.
  expect([titles(store), store.canBuy]).toEqual([['Payment: Credit Card ****1111'], true])

  // A card that is saved after "Cancel" is in the account, but isn't chosen.
  store.openForm('credit_card')
  const late = store.addCard('visa-2222-12-2041')
  store.closeForm('credit_card')
  // Opening the form again creates a new form object. The late card belongs to the earlier object,
  // so it isn't chosen even though a form is open when it arrives.
  store.openForm('credit_card')
  await late
  expect([ada.creditCards.length, missingAnswers(store)]).toEqual([3, question])
  store.closeForm('credit_card')
  // Opening the form only set the earlier choice aside, so closing it brings that card back.
  expect(titles(store)).toEqual(['Payment: Credit Card ****1111'])

  // If the chosen card was removed, the default card doesn't replace it.
  ada.creditCards = ada.creditCards.filter(({ last_4 }) => last_4 !== '1111')
  // Without a newer customer record, the store would assume that its record is older than the
  // choice and keep the removed card.
  await reportCustomer(ada)
  expect(missingAnswers(store)).toEqual(question)
})

test('the next club starts with the same offer type, and nobody joins a club twice', async () => {
  const store = await open('wine-club', 'everyday-four')
  // The last offer type is shared by all stores on the page. No earlier test here chooses one, so
  // this checkout still has to ask.
  expect(missingAnswers(store)).toEqual(['Select offer type'])
  store.choose({ offer_type: 'delivery', limited_cycles: 3 })
  expect(missingAnswers(store)).toEqual(['Choose address'])
  store.choose({ offer_type: 'pick_up' })
  await store.savePhone('(401) 555-0199')
  expect(backend.shop.customers[0]?.phone).toBe('401 555 0199')
  await store.buy()
  expect(store.purchase?.order).toBeDefined()

  const next = await open('wine-club', 'cellar-two')
  // The offer type carries over between stores, but the number of cycles stays with the first one.
  expect([titles(next)[0], next.data.limited_cycles]).toEqual(['Pick up', undefined])
  await reportCustomer(null)
  const again = new CheckoutStore({ merchantId: PROVIDENCE, contextId: 'everyday-four' })
  await orvix().signOut()
  await again.load()
  // Notes that the sale was loaded for a guest, so that the call after the login sees a different
  // shopper and reloads the sale.
  again.updatePurchase()
  expect(again.sale?.closedText).toBeUndefined()
  await Customer.logIn('user', ADA, PROVIDENCE)
  await reportCustomer(ada)
  again.updatePurchase()
  await vi.waitFor(() => expect(again.sale?.closedText).toContain('The Everyday Four'))
})

test('an element that is created again during an order shows the result of that order', async () => {
  const target = { merchantId: PROVIDENCE, context: 'event', contextId: 'loire-tasting' }
  const store = checkoutStoreFor(target)
  expect(checkoutStoreFor(target)).not.toBe(store)
  // Only the store created last is remembered for a target, so the order has to be placed with
  // this one.
  const next = checkoutStoreFor(target)
  await next.load()
  await reportCustomer(ada)
  await vi.waitFor(() => expect(next.canBuy).toBe(true))
  // Holding the request keeps the order in progress while the test asks for the store again.
  const held = backend.faults.hold('payments.placeOrder')
  const bought = next.buy()
  await held.waitForRequests()
  expect(checkoutStoreFor(target)).toBe(next)
  held.releaseAll()
  await bought
  expect(checkoutStoreFor(target)).not.toBe(next)
})

test('a card that was removed on another device is gone here after its refusal', async () => {
  await ada.addCreditCard('visa-1111-12-2041')
  const store = await open('gift-card', 'gift-50')
  await vi.waitFor(() => expect(store.canBuy).toBe(true))
  const { token } = store.data.credit_card!
  // This bypasses the store and reports no customer, so the store still offers the card. Only the
  // reload after the refusal reveals that it is gone.
  await orvix().removeCreditCard(token!)
  await store.buy()
  expect(store.problem).toMatch('This card is no longer in your account.')
  expect(store.customer?.creditCards).toHaveLength(1)
  store.choose({ credit_card: store.customer?.creditCards?.[0] })
  await vi.waitFor(() => expect(store.canBuy).toBe(true))
  await store.buy()
  expect(placedOrders()).toHaveLength(1)
})

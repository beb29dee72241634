// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { createElement } from 'preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../../stand-ins/shoppers'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { call, register } from '../../bridge/remote-function'
import { orvix } from '../../client/orvix'
import { Customer } from '../../models/customer'
import { mount } from '../../view/redraw'
import { Checkout } from './checkout'
import { CheckoutState, getCheckoutState } from './checkout-state'

let backend: Backend
let ada: Customer
beforeEach(async () => {
  backend = await startTestBackend()
  ada = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  // Serves as the default card, which a checkout uses until the shopper chooses one. That is why
  // "****4242" appears in titles without any choice.
  await ada.addCreditCard('visa-4242-12-2041')
})
afterEach(() => backend.close())

/**
 * The trip through JSON gives the checkout a copy. Later changes to `ada`, like a filtered card
 * list, don't show in that copy. Null stands for a guest.
 */
const setSignedInCustomer = (customer: Customer | null) =>
  call('Customer_CustomerChanged', JSON.parse(JSON.stringify(customer)))

register('SDK_doJSON', ({ method, url, data }) => orvix()._doJSON(method, url, data))

/** Stands in for the account page. It adds a card, and then sends the checkout the customer and the card. */
register('Customer_dispatchAction', async ({ action_name, action_params }) => {
  if (action_name === 'addCreditCard') {
    const answer = await ada.addCreditCard(action_params.nonce)
    if (answer.result !== 0) throw { message: answer.description }
    // Awaited, so that the checkout's customer record lists the new card before the message about
    // that card goes out.
    await setSignedInCustomer(ada)
    void call('Customer_CustomerCreditCardAdded', answer as never)
  }
  if (action_name === 'changePhoneNumber')
    await ada.updateCustomer('phone_number', action_params.number)
})

/**
 * Nothing here clears this spy between tests, so the check below looks at the last call and not at
 * the number of calls.
 */
const analytics = vi.fn()
register('Analytics_dispatchAction', async action => analytics(action) as never)

/**
 * No view renders here, so this makes the `updatePurchase` call that views make after a render. It
 * comes last because it does nothing without a loaded item, and has to see the signed-in customer.
 * Prices load in the background, so `canBuy` may still be false on return.
 */
async function openCheckout(context: string, contextId: string) {
  const checkoutState = new CheckoutState({ merchantId: PROVIDENCE_ID, context, contextId })
  await checkoutState.load()
  await setSignedInCustomer(ada)
  checkoutState.updatePurchase()
  return checkoutState
}
const getStepTitles = (checkoutState: CheckoutState) =>
  checkoutState.steps.map(({ title }) => title)
/**
 * An empty list doesn't prove that everything is answered, because a step that can't open yet
 * reports `needsAnswer` as false.
 */
const getUnansweredSteps = (checkoutState: CheckoutState) =>
  checkoutState.steps.filter(({ needsAnswer }) => needsAnswer).map(({ title }) => title)
const getPlacedOrders = () =>
  backend.database.customers.flatMap(({ ticketAndGiftCardOrders }) => ticketAndGiftCardOrders)

test('after a sign-out, the checkout no longer shows the gift’s recipient and the card', async () => {
  const checkoutState = await openCheckout('gift-card', 'gift-any')
  // The two answers are stored apart: `gift_price` belongs to the item and outlives a sign-out,
  // while `gift_data` belongs to the shopper and doesn't.
  checkoutState.setAnswers({ gift_price: '60', gift_data: { is_a_gift: true, name: 'Ines' } })
  expect(getStepTitles(checkoutState)).toEqual([
    "Yes, It's a gift For Ines",
    '$60 Gift Card',
    'Payment: Credit Card ****4242',
  ])
  const questions = [
    'Are you purchasing a gift to someone?',
    'Select Gift Price',
    'Choose payment method',
  ]
  // The promise's executor runs at once, so `tokenize` is set before `addCard` is even called. The
  // test can then sign the shopper out while `addCard` waits for the nonce.
  let tokenize!: (nonce: string) => void
  const adding = checkoutState.addCard(
    new Promise(resolve => {
      tokenize = resolve
    }),
  )
  await setSignedInCustomer(null)
  tokenize('visa-0341-12-2041')
  await adding
  // `addCard` compares the shopper's state after the wait, finds another one, and returns before
  // it sends the card. So only the card from the setup is there.
  expect(ada.creditCards).toHaveLength(1)
  expect(getStepTitles(checkoutState)).toEqual(questions)
  // A customer with another id gets a new `ShopperState`. The recipient and the card are questions
  // again, but the $60 comes back from the item's answers.
  await setSignedInCustomer(
    await Customer.createUser({ ...SHOPPER_ADA, email: 'bea@example.com' }, PROVIDENCE_ID),
  )
  expect(getStepTitles(checkoutState)).toEqual([questions[0], '$60 Gift Card', questions[2]])
})

// Each row spoils one field of a valid recipient: the phone number has nine digits instead of ten,
// the address ends after the @, and the name is only a space.
test.each([
  ['a complete phone number', { phone_number: '401 555 018' }],
  ['a complete e-mail address', { email: 'ines@' }],
  ['a name', { name: ' ' }],
])('a gift cannot be bought for a recipient without %s', async (_, wrong) => {
  const checkoutState = await openCheckout('gift-card', 'gift-50')
  const ines = {
    is_a_gift: true,
    name: 'Ines',
    phone_number: '(401) 555-0187',
    email: 'i@x.example',
  }
  checkoutState.setAnswers({ gift_data: { ...ines, ...wrong } })
  expect(getUnansweredSteps(checkoutState)).toHaveLength(1)
  checkoutState.setAnswers({ gift_data: ines })
  expect(getUnansweredSteps(checkoutState)).toEqual([])
  // Ines's details stay in the answer, but `is_a_gift` is false, so the order has to name the
  // signed-in shopper as the recipient.
  checkoutState.setAnswers({ gift_data: { ...ines, is_a_gift: false } })
  await vi.waitFor(() => expect(checkoutState.canBuy).toBe(true))
  await checkoutState.buy()
  expect(getPlacedOrders()).toMatchObject([
    { gift: { recipientName: SHOPPER_ADA.name, email: SHOPPER_ADA.email } },
  ])
})

test('after a refused card the shopper can pay with another card', async () => {
  const checkoutState = await openCheckout('event', 'loire-tasting')
  await expect(checkoutState.addCard('declined')).rejects.toMatchObject({
    message: 'The card was declined.',
  })
  // The refused attempt has left the card form open. This call uses the same form, and closes it
  // after choosing the new card.
  await checkoutState.addCard('visa-0341-12-2041')
  expect(getStepTitles(checkoutState)).toEqual(['Payment: Credit Card ****0341'])
  await checkoutState.buy()
  expect([getPlacedOrders(), checkoutState.purchase?.problem]).toEqual([
    [],
    'Your bank did not accept this payment.',
  ])
  // Returns to the first card and changes the ticket count in one call. The changed selection
  // makes the purchase load a new price at once, so `canBuy` is false until that price arrives.
  checkoutState.setAnswers({
    eventTickets: 2,
    credit_card: checkoutState.customer?.creditCards?.[0],
  })
  expect(checkoutState.canBuy).toBe(false)
  await vi.waitFor(() => expect(checkoutState.canBuy).toBe(true))
  await checkoutState.buy()
  expect(checkoutState.purchase?.order).toMatchObject({ order_items: [{ number_of_units: 2 }] })
  // Takes the total from the last row of the bill. `slice(1)` drops the currency sign, so "$50.00"
  // would become the number 50.
  const total_amount = Number(checkoutState.purchase?.billRows?.at(-1)?.value?.slice(1))
  const sale = { order_id: 'loire-tasting', total_amount }
  await vi.waitFor(() =>
    expect(analytics).toHaveBeenLastCalledWith({
      action_name: 'purchase',
      action_params: expect.objectContaining(sale),
    }),
  )
})

test('while the form for a new card is open, the old card does not pay', async () => {
  const checkoutState = await openCheckout('event', 'loire-tasting')
  await vi.waitFor(() => expect(checkoutState.canBuy).toBe(true))
  const question = ['Choose payment method']
  checkoutState.openForm('credit_card')
  expect([getUnansweredSteps(checkoutState), checkoutState.canBuy]).toEqual([question, false])
  await expect(checkoutState.addCard('declined')).rejects.toThrow()
  expect(getUnansweredSteps(checkoutState)).toEqual(question)
  const adding = checkoutState.addCard('visa-1111-12-2041')
  // A late message about another card doesn't end the wait for the new one.
  const former = { token: 'former', last_4: '9999' }
  void call('Customer_CustomerCreditCardAdded', { data: { new_card: former } } as never)
  await adding
  expect([getStepTitles(checkoutState), checkoutState.canBuy]).toEqual([
    ['Payment: Credit Card ****1111'],
    true,
  ])

  // A card that is saved after "Cancel" is in the account, but isn't chosen.
  checkoutState.openForm('credit_card')
  const late = checkoutState.addCard('visa-2222-12-2041')
  // Closing and opening again puts a new object into `openForms`. `add` compares it with the
  // object from its start, so the late card isn't chosen although a form is open.
  checkoutState.closeForm('credit_card')
  checkoutState.openForm('credit_card')
  await late
  expect([ada.creditCards.length, getUnansweredSteps(checkoutState)]).toEqual([3, question])
  checkoutState.closeForm('credit_card')
  // The open form only hid the earlier choice. Once it closes, the card ending in 1111 counts
  // again.
  expect(getStepTitles(checkoutState)).toEqual(['Payment: Credit Card ****1111'])

  // If the chosen card was removed, the default card doesn't replace it.
  ada.creditCards = ada.creditCards.filter(({ last_4 }) => last_4 !== '1111')
  // This record differs from the one kept at the last choice, so `findInAccount` takes the absent
  // card as removed, and not as too new to be listed.
  await setSignedInCustomer(ada)
  expect(getUnansweredSteps(checkoutState)).toEqual(question)
})

test('a member cannot join the same club again', async () => {
  const checkoutState = await openCheckout('wine-club', 'everyday-four')
  // Only the first question counts here, as the later steps wait for it. This also relies on no
  // earlier test choosing an offer type, because `lastOfferType` is shared by all checkouts of the
  // module.
  expect(getUnansweredSteps(checkoutState)).toEqual(['Select offer type'])
  checkoutState.setAnswers({ offer_type: 'delivery', limited_cycles: 3 })
  expect(getUnansweredSteps(checkoutState)).toEqual(['Choose address'])
  checkoutState.setAnswers({ offer_type: 'pick_up' })
  await checkoutState.savePhone('(401) 555-0199')
  expect(backend.database.customers[0]?.phone).toBe('401 555 0199')
  await checkoutState.buy()
  expect(checkoutState.purchase?.order).toBeDefined()

  // Pick-up carries over to the next club through `lastOfferType`. The membership length of 3
  // stays with the first checkout's own answers.
  const next = await openCheckout('wine-club', 'cellar-two')
  expect([getStepTitles(next)[0], next.allAnswers.limited_cycles]).toEqual(['Pick up', undefined])
  await setSignedInCustomer(null)
  const again = new CheckoutState({ merchantId: PROVIDENCE_ID, contextId: 'everyday-four' })
  // The message above tells only the checkout about the sign-out. The client has to sign out too,
  // so that the club loads as a guest sees it.
  await orvix().signOut()
  await again.load()
  // Records that the item was loaded for a guest. Without this first call, the one after the
  // sign-in would have no former shopper to compare with, and wouldn't reload the club.
  again.updatePurchase()
  expect(again.item?.whyUnavailable).toBeUndefined()
  await Customer.logIn('user', SHOPPER_ADA, PROVIDENCE_ID)
  await setSignedInCustomer(ada)
  again.updatePurchase()
  await vi.waitFor(() => expect(again.item?.whyUnavailable).toContain('The Everyday Four'))
})

test('an element that is created again during an order shows the result of that order', async () => {
  const target = { merchantId: PROVIDENCE_ID, context: 'event', contextId: 'loire-tasting' }
  const checkoutState = getCheckoutState(target)
  expect(getCheckoutState(target)).not.toBe(checkoutState)
  const next = getCheckoutState(target)
  await next.load()
  await setSignedInCustomer(ada)
  await vi.waitFor(() => expect(next.canBuy).toBe(true))
  // Holding the answer keeps `isOrdering` true, the only condition under which `getCheckoutState`
  // returns the same object again. Before and after the order it creates a new one.
  const held = backend.faults.holdAnswers('payments.placeOrder')
  const bought = next.buy()
  await held.waitForRequests()
  expect(getCheckoutState(target)).toBe(next)
  held.releaseAll()
  await bought
  expect(getCheckoutState(target)).not.toBe(next)
})

test('a card that was removed on another device is gone here after its refusal', async () => {
  await ada.addCreditCard('visa-1111-12-2041')
  const checkoutState = await openCheckout('gift-card', 'gift-50')
  await vi.waitFor(() => expect(checkoutState.canBuy).toBe(true))
  const { token } = checkoutState.allAnswers.credit_card!
  // Goes straight to the client, so the checkout's record still lists the card, and `buy` sends
  // it. The refusal then makes the checkout reload the account and find the card gone.
  await orvix().removeCreditCard(token!)
  await checkoutState.buy()
  expect(checkoutState.problem).toMatch('This card is no longer in your account.')
  expect(checkoutState.customer?.creditCards).toHaveLength(1)
  checkoutState.setAnswers({ credit_card: checkoutState.customer?.creditCards?.[0] })
  await vi.waitFor(() => expect(checkoutState.canBuy).toBe(true))
  await checkoutState.buy()
  expect(getPlacedOrders()).toHaveLength(1)
})

test('a removed card doesn’t hide the warning that the store may have the order already', async () => {
  const checkoutState = await openCheckout('gift-card', 'gift-50')
  await vi.waitFor(() => expect(checkoutState.canBuy).toBe(true))
  const { token } = checkoutState.allAnswers.credit_card!
  backend.faults.break('payments.placeOrder', 'dropped')
  const held = backend.faults.holdAnswers('payments.placeOrder')
  const bought = checkoutState.buy()
  // The card may be removed only after the order request has arrived. Otherwise the store could
  // refuse the order for its card, and the lost answer wouldn't be tested.
  await held.waitForRequests()
  await orvix().removeCreditCard(token!)
  held.releaseAll()
  await bought
  expect(checkoutState.problem).toMatch('This card is no longer in your account.')
  // `problem` puts the text about the card before the purchase's own text, so both have to be
  // there.
  expect(checkoutState.problem).toMatch('we do not know whether it has your order')
})

test('if the store refuses to list its clubs, the checkout shows the store’s reason', async () => {
  backend.faults.refuse('wineClubs.getWineClubs', { result: 1, description: 'We are moving.' })
  const props = { merchantId: PROVIDENCE_ID, context: 'wine-club', contextId: 'everyday-four' }
  const page = document.createElement('main')
  const unmount = mount(() => createElement(Checkout, props), page)
  await vi.waitFor(() => expect(page.textContent).toContain('Try again'))
  expect(page.textContent).toContain('We are moving.')
  unmount()
})

// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { createStandInCardClient } from '../../stand-ins/payments/card-client'
import { SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { register } from '../bridge/remote-function'
import type { Customer } from '../models/customer'
import { customerService } from './customer-service'
import { CustomerWidgetService } from './customer-widget-service'
import { PaymentService } from './payment-service'
import { PaymentWidgetService } from './payment-widget-service'

const card = {
  cardholderName: 'Ada',
  number: '4242 4242 4242 4242',
  expirationDate: '12/41',
  cvv: '123',
  zipcode: '02903',
}

/**
 * Each test gets a fresh backend and a fresh customer, so a fault set in one test can't reach the
 * next. The payment service is shared because it keeps no state of its own: the customer is passed
 * to each call.
 */
let backend: Backend
let ada: Customer
const payments = new PaymentService()
window.braintree = { client: { create: createStandInCardClient } }

// The backend has to run before the customer is created. Creating her also signs her in, which
// adding a card needs.
beforeEach(async () => {
  backend = await startTestBackend()
  ada = (await customerService().createUser(SHOPPER_ADA, PROVIDENCE_ID))!
})
afterEach(() => backend.close())

test('a new card replaces Apple Pay as the chosen payment method', async () => {
  await payments.createCreditCardToken(ada, 'applePay')
  expect(ada.cardChoice.last_4).toBe('Apple Pay')
  await payments.createCreditCardToken(ada, card)
  expect(ada.cardChoice).toMatchObject({ type: 'token', last_4: '4242' })
  // The promise for a new card resolves before the backend has made it the default, because that
  // step runs in the background. The test therefore polls instead of checking once.
  await vi.waitFor(() => expect(ada.creditCards[0]?.isDefault).toBe(true))
  // The quotes matter: they find a cvv sent as a text of its own, but not the same digits within a
  // longer number, such as 51234.
  expect(JSON.stringify(backend.requests)).not.toContain('"123"')

  // The rejection is the plain text itself, not an Error, hence `toBe` with a string. The card
  // stays in the list because it is filtered out only after the backend has agreed.
  backend.faults.refuse('removeCreditCard', { result: 4, description: 'An order needs it.' })
  await expect(payments.removeCreditCard(ada, ada.creditCards[0]!)).rejects.toBe(
    'An order needs it.',
  )
  expect(ada.creditCards).toHaveLength(1)
  backend.faults.heal()
  await payments.removeCreditCard(ada, ada.creditCards[0]!)
  expect([ada.creditCards, ada.cardChoice.val]).toEqual([[], null])
})

test('the shopper learns why a card could not be added', async () => {
  // Changing the last digit from 2 to 1 lowers the Luhn sum from 80 to 79, which is no multiple of
  // 10. The rejection has a text for the wrong field and no `message`.
  await expect(
    payments.createCreditCardToken(ada, { ...card, number: '4242 4242 4242 4241' }),
  ).rejects.toEqual({ number: 'Credit card number is invalid' })
  backend.faults.refuse('addCreditCard', { result: 20, description: 'The bank says no.' })
  await expect(payments.createCreditCardToken(ada, card)).rejects.toMatchObject({
    message: "We couldn't save the card: The bank says no.",
  })
})

test('a card can be added after the shopper’s details failed to load at sign-in', async () => {
  // Sign-in still returns a customer when her details fail to load. The same object must work once
  // the backend answers again, without another sign-in.
  backend.faults.break('userDetails', 500)
  const bea = await customerService().createUser(
    { ...SHOPPER_ADA, email: 'bea@example.com' },
    PROVIDENCE_ID,
  )
  await expect(payments.createCreditCardToken(bea!, card)).rejects.toMatchObject({
    message: expect.stringContaining('Please check your connection'),
  })
  backend.faults.heal()
  await payments.createCreditCardToken(bea!, card)
  expect(bea!.creditCards).toHaveLength(1)
})

test('the cart’s page sends only the nonce of a card to other windows', async () => {
  const sent = vi.fn()
  // Takes the place of the frame with the shopper's account, which answers this call from the
  // cart.
  register('Cart_addCreditCard', async ({ braintreeData }) => sent(braintreeData))
  const cart = new CustomerWidgetService()
  const cartPayments = new PaymentWidgetService(cart)
  cart.updateCustomer(ada)
  await cartPayments.createCreditCardToken(ada as never, card)
  // Comparing the whole list of keys makes the test fail for any further field, such as the number
  // or the cvv.
  expect(Object.keys(sent.mock.calls[0]?.[0])).toEqual(['nonce'])

  // The cart now belongs to another shopper, while the call still passes the first one. It must
  // reject before anything is sent, so the count stays at one.
  cart.updateCustomer({ id: 'bea' })
  await expect(cartPayments.createCreditCardToken(ada as never, card)).rejects.toBeDefined()
  expect(sent).toHaveBeenCalledOnce()
})

test('a card is not stored for the next shopper who signs in', async () => {
  // Signing in the second shopper leaves `ada` as an outdated object, like one held by a form that
  // is still open.
  const bea = await customerService().createUser(
    { ...SHOPPER_ADA, email: 'bea@example.com' },
    PROVIDENCE_ID,
  )
  await expect(payments.createCreditCardToken(ada, card)).rejects.toMatchObject({
    message: 'Please sign in first.',
  })
  expect([ada, bea!].flatMap(({ creditCards }) => creditCards)).toEqual([])
})

test('a card picked on the cart’s page stays picked until it is removed or another is added', () => {
  const cart = new CustomerWidgetService()
  const [visa, amex, jcb] = ['visa', 'amex', 'jcb'].map(token => ({ token }))
  // Plays the arrival of a new copy of the customer, with its cards and its chosen card `val`, and
  // returns the choice the cart then holds.
  const receiveCards = (cards: object[], val: string | null) => {
    cart.updateCustomer({ creditCards: cards as never, cardChoice: { val } })
    return cart.getCustomer()?.cardChoice?.val
  }
  receiveCards([visa!, amex!], 'visa')
  cart.getCustomer()!.cardChoice = { type: 'token', val: 'amex' }
  // The copy still names visa, but the shopper's own pick of amex wins as long as amex is in the
  // list.
  expect(receiveCards([visa!, amex!], 'visa')).toBe('amex')
  expect(receiveCards([amex!], null)).toBe('amex')
  // The jcb card wasn't in the list before, so the choice that comes with it replaces the pick.
  expect(receiveCards([amex!, jcb!], 'jcb')).toBe('jcb')
  // The picked jcb is gone, and the choice falls to the null that was received, not back to the
  // earlier amex.
  expect(receiveCards([amex!], null)).toBe(null)
})

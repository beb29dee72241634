/*
 * Checks the texts for a card, a gift card balance, an invoice and an unknown type of payment, and
 * then which of them `ensureCardChosen` picks. The second test is one story: each step builds on
 * the choice and the default marks that the steps before it left.
 */
import { expect, test } from 'vitest'
import {
  cardExpiryOrMethodName,
  cardNumberOrBalance,
  chosenPaymentText,
  ensureCardChosen,
  paymentMethodText,
  shortChosenPaymentText,
} from './card-texts'
import { PaymentMethod } from './payment-method'

const createPaymentMethod = (token: string, card_type: string, more = {}) =>
  new PaymentMethod({ token, card_type, last_4: '1111', ...more })

const visa = createPaymentMethod('visa', 'Visa', {
  expiration_month: '04',
  expiration_year: '2026',
})
const amex = createPaymentMethod('amex', 'Amex', {
  expiration_month: '11',
  expiration_year: '2027',
})
const balance = Object.assign(createPaymentMethod('gift', 'PaymentCredit'), {
  currentBalance: 1025,
})
const invoice = createPaymentMethod('invoice', 'OutOfBand')
/**
 * The `undefined` replaces the '1111' of the helper, because `more` is spread last.
 */
const unknown = createPaymentMethod('wallet', 'Wallet', { last_4: undefined })

test('each payment method has its own text', () => {
  expect(
    [visa, balance, invoice, unknown].map(card => [
      cardNumberOrBalance(card),
      cardExpiryOrMethodName(card),
    ]),
  ).toEqual([
    ['**** **** **** 1111', '04/26'],
    ['$1,025.00', 'Gift Card Balance'],
    ['', 'Request an Invoice'],
    ['', 'Wallet'],
  ])
  expect([visa, balance].map(paymentMethodText)).toEqual([
    'Visa ****1111 04/26',
    'Gift Card Balance',
  ])
})

test('the default card is chosen, unless the shopper has chosen a method that still exists', () => {
  const cards = [visa, amex, invoice]
  const customer = { creditCards: cards, cardChoice: {} }
  ensureCardChosen(customer)
  expect(chosenPaymentText(customer)).toBe('')
  // Two cards are marked as default, and the last in the list wins: Amex, not Visa.
  visa.default = amex.default = true
  ensureCardChosen(customer)
  expect(chosenPaymentText(customer)).toBe('Amex ****1111 11/27')
  customer.cardChoice = { type: 'token', val: 'invoice' }
  ensureCardChosen(customer)
  expect([chosenPaymentText, shortChosenPaymentText].map(text => text(customer))).toEqual([
    'Request an Invoice',
    'Request an Invoice',
  ])
  // The choice still names the token `invoice`, which the list no longer has. So the default card
  // is chosen again, now Visa.
  customer.creditCards = [visa]
  ensureCardChosen(customer)
  expect([chosenPaymentText, shortChosenPaymentText].map(text => text(customer))).toEqual([
    'Visa ****1111 04/26',
    'Visa 1111',
  ])
})

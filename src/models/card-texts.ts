import { formatMoney } from '../tools/money'
import type { CustomerCopy } from './customer-account'
import { nonCardName, type PaymentMethodCopy } from './payment-method'

// Texts for payment methods: cards, payment by invoice, and the balance of gift cards.

type PaymentMethodFields = Partial<PaymentMethodCopy>

/** The fields of a customer that the functions below need. */
export type CustomerPaymentFields = Partial<
  Pick<CustomerCopy, 'name' | 'email' | 'client_token' | 'creditCards' | 'cardChoice'>
>

/** "**** **** **** 4242"; for a gift card balance its amount, and for an invoice an empty text. */
export function cardNumberOrBalance(card: PaymentMethodFields): string {
  if (nonCardName(card)) return formatMoney(card.currentBalance)
  return `**** **** **** ${card.last_4 ?? ''}`
}

/** "04/28" for a card. For other payment methods their name, like "Gift Card Balance". */
export function cardExpiryOrMethodName(card: PaymentMethodFields): string {
  const name = nonCardName(card)
  if (name) return name
  return `${card.expiration_month ?? ''}/${String(card.expiration_year ?? '').slice(2)}`
}

/** "Visa ****4242 04/28" for a card. For other payment methods their name, like "Gift Card Balance". */
export function paymentMethodText(card: PaymentMethodFields): string {
  const name = nonCardName(card)
  if (name) return name
  return [card.card_type, `****${card.last_4 ?? ''}`, cardExpiryOrMethodName(card)]
    .filter(Boolean)
    .join(' ')
}

/** The payment method chosen for the next order; empty if none is chosen, or if it was deleted. */
export function chosenPaymentText(customer: CustomerPaymentFields): string {
  if (paysWithApplePay(customer)) return 'Apple Pay'
  const card = chosenCard(customer)
  return card ? paymentMethodText(card) : ''
}

/** The chosen payment method as it shows after an order, in short: "Visa 4242". */
export function shortChosenPaymentText(customer: CustomerPaymentFields): string {
  const card = chosenCard(customer)
  if (!card) return ''
  return nonCardName(card) ?? [card.card_type, card.last_4].filter(Boolean).join(' ')
}

/** Chooses the default card, unless the shopper has chosen a payment method that still exists. */
export function ensureCardChosen(customer: CustomerPaymentFields) {
  if (!paysWithApplePay(customer) && !chosenCard(customer)) chooseDefaultCard(customer)
}

function paysWithApplePay({ cardChoice }: CustomerPaymentFields) {
  return cardChoice?.val === 'applePay'
}

function chosenCard({ cardChoice, creditCards = [] }: CustomerPaymentFields) {
  return creditCards.filter(({ token }) => token && token === cardChoice?.val).at(-1)
}

/** Chooses the default card, whatever payment method the shopper chose before. */
export function chooseDefaultCard(customer: CustomerPaymentFields) {
  const card = customer.creditCards?.filter(({ default: isDefault }) => isDefault).at(-1)
  customer.cardChoice = card
    ? { type: 'token', val: card.token, last_4: card.last_4 }
    : { type: null, val: null, last_4: null }
}

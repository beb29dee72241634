import { money } from '../tools/money'
import type { CustomerCopy } from './customer-account'
import { nonCardName, type PaymentMethodCopy } from './payment-method'

// How ways to pay are written.

export type StoredCard = PaymentMethodCopy

type Card = Partial<StoredCard>

/** A shopper, as the window that owns her or any other has her. */
export type PayingCustomer = Partial<
  Pick<CustomerCopy, 'name' | 'email' | 'client_token' | 'creditCards' | 'cardChoice'>
>

/** "**** **** **** 4242"; of a balance its amount. */
export function cardNumber(card: Card): string {
  if (nonCardName(card)) return money(card.currentBalance)
  return `**** **** **** ${card.last_4 ?? ''}`
}

/** "04/28"; what is no card says here what it is. */
export function cardExpiry(card: Card): string {
  const name = nonCardName(card)
  if (name) return name
  return `${card.expiration_month ?? ''}/${String(card.expiration_year ?? '').slice(2)}`
}

/** "Visa ****4242 04/28"; what is no card has only its name. */
export function cardLine(card: Card): string {
  const name = nonCardName(card)
  if (name) return name
  return [card.card_type, `****${card.last_4 ?? ''}`, cardExpiry(card)].filter(Boolean).join(' ')
}

/** What the next order will be paid with; nothing, when that is gone or was never chosen. */
export function chosenPaymentText(customer: PayingCustomer): string {
  if (paysByPhone(customer)) return 'Apple Pay'
  const card = chosenCard(customer)
  return card ? cardLine(card) : ''
}

/** The same in short, for an order that is paid: "Visa 4242". */
export function shortPaymentText(customer: PayingCustomer): string {
  const card = chosenCard(customer)
  if (!card) return ''
  return nonCardName(card) ?? [card.card_type, card.last_4].filter(Boolean).join(' ')
}

/** Has the default card pay, unless the shopper has chosen another one that still can. */
export function ensureCardChosen(customer: PayingCustomer) {
  if (!paysByPhone(customer) && !chosenCard(customer)) chooseDefaultCard(customer)
}

function paysByPhone({ cardChoice }: PayingCustomer) {
  return cardChoice?.val === 'applePay'
}

function chosenCard({ cardChoice, creditCards = [] }: PayingCustomer) {
  return creditCards.filter(({ token }) => token && token === cardChoice?.val).at(-1)
}

/** Has it pay in place of what she has chosen. */
export function chooseDefaultCard(customer: PayingCustomer) {
  const card = customer.creditCards?.filter(({ default: isDefault }) => isDefault).at(-1)
  customer.cardChoice = card
    ? { type: 'token', val: card.token, last_4: card.last_4 }
    : { type: null, val: null, last_4: null }
}

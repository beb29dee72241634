/*
 * Turns a card's data into a nonce after checking its fields, or fails with errors nested by
 * field. Faults are looked up once when the client is created and again at each request, so a test
 * can let the first succeed and the second fail.
 */
import type { CardClient } from '../../src/outside/payments/braintree'
import { simulatedFaults } from '../simulated-faults'
import { type CardField, type EnteredCard, nonceFor, validityOf } from './cards'

/**
 * The order of these keys is also the order in which errors are reported.
 */
const ERROR_MESSAGES: Record<CardField, string> = {
  number: 'Credit card number is invalid',
  cvv: 'CVV must be 4 digits for American Express and 3 digits for other card types',
  expirationDate: 'Expiration date is invalid',
  postalCode: 'Postal code is invalid',
}

/**
 * Replaces the payment processor's client, which turns the data of a card into a nonce. Like the real
 * client, it needs a token from the backend.
 */
export async function createStandInCardClient({ authorization }: { authorization: string }) {
  const fault = await simulatedFaults.waitAndGetFault('cards')
  if (fault === 'refused' || !authorization)
    throw new Error('Authorization is invalid. Make sure your client token is valid.')
  return { request: requestNonce } satisfies CardClient
}

async function requestNonce({ data }: Parameters<CardClient['request']>[0]) {
  const { creditCard } = data as {
    creditCard: EnteredCard & { billingAddress: { postalCode: string } }
  }
  // Lifts the postal code out of the billing address, so that the four fields can be checked by
  // name in one loop.
  const card: EnteredCard = { ...creditCard, ...creditCard.billingAddress }
  const fault = await simulatedFaults.waitAndGetFault('cards')
  if (fault === 'refused') throw new Error('There was a problem with your request.')
  const errors = (Object.keys(ERROR_MESSAGES) as CardField[])
    .filter(field => !validityOf(field, card[field]).isValid)
    .map(field => ({ field, message: ERROR_MESSAGES[field] }))
  if (!errors.length) return { creditCards: [{ nonce: nonceFor(card) }] }
  // A wrong postal code sits one level deeper than the others, under creditCard and then
  // billingAddress, because that is where the request carries it.
  const fieldErrors = errors.map(error =>
    error.field === 'postalCode' ? { field: 'billingAddress', fieldErrors: [error] } : error,
  )
  const originalError = { fieldErrors: [{ field: 'creditCard', fieldErrors }] }
  throw Object.assign(new Error('There was a problem with your request.'), {
    details: { originalError },
  })
}

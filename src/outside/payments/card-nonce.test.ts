// @vitest-environment jsdom
import { afterEach, expect, test, vi } from 'vitest'
import { createStandInCardClient } from '../../../stand-ins/payments/card-client'
import { simulatedFaults } from '../../../stand-ins/simulated-faults'
import { requestCardNonce } from './card-nonce'

// With `client` already on the window, the `isLoaded` check of `loadBraintree` holds from the
// start.
window.braintree = { client: { create: createStandInCardClient } }
afterEach(() => simulatedFaults.heal())

const card = {
  cardholderName: 'June Marlowe',
  number: '4242 4242 4242 4242',
  expirationDate: '12/41',
  cvv: '123',
  zipcode: '02903',
}

test('each wrong field of a card has its own error message', async () => {
  expect(await requestCardNonce('client-june', card)).toMatch(/^visa-4242-12-2041/)
  // The changed last digit takes the number's Luhn sum from 80 to 79, no multiple of 10.
  // `tokenize` sends `zipcode` as `postalCode`, so its message is expected under that name.
  const wrong = { ...card, number: '4242 4242 4242 4241', zipcode: '029' }
  await expect(requestCardNonce('client-june', wrong)).rejects.toEqual({
    number: 'Credit card number is invalid',
    postalCode: 'Postal code is invalid',
  })
})

test('a refusal that concerns no field has a single message', async () => {
  const written = vi.spyOn(console, 'error').mockImplementation(() => {})
  await expect(requestCardNonce('', card)).rejects.toEqual({
    error: 'Authorization is invalid. Make sure your client token is valid.',
  })
  // The client exists before the fault is set, so the refusal can only meet its card request, not
  // its creation.
  const client = await createStandInCardClient({ authorization: 'client-june' })
  window.braintree = { client: { create: async () => client } }
  simulatedFaults.set('cards', 'refused')
  await expect(requestCardNonce('client-june', card)).rejects.toEqual({
    error: 'Unexpected error occured',
  })
  // The pattern is case-sensitive: the token `client-june` would pass, the cardholder's name would
  // not.
  expect(JSON.stringify(written.mock.calls)).not.toMatch(/4242|123|June/)
})

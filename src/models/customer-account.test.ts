/*
 * Runs a `Customer` against a test backend and checks which data the customer holds after its
 * calls succeed, are refused, get lost or are answered late. The backend and the customer are made
 * anew before each test, so no test depends on what another one left behind. Faults are set on
 * `backend.faults` before the call they should hit, and stay until `heal` where a test goes on to
 * a call that must work. In the tests of late answers, a request is held, something else changes
 * meanwhile, and only then is the held answer released.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import type { CustomerRecord } from '../client/records/customer'
import type { PaymentMethodRecord } from '../client/records/payment-method'
import { Customer } from './customer'
import { PaymentMethod } from './payment-method'

let backend: Backend
let customer: Customer
beforeEach(async () => {
  backend = await startTestBackend()
  customer = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
})
afterEach(() => backend.close())

const elmStreet = { street_address: '1 Elm St', city: 'Providence', state: 'RI', zipcode: '02903' }
const oakStreet = { ...elmStreet, street_address: '2 Oak St' }
const streets = (addresses: { street_address?: string }[]) =>
  addresses.map(address => address.street_address)

test('the default billing address can be a delivery address, or one that is only for billing', async () => {
  await customer.addBillingAddress(oakStreet)
  // Kept in a variable so that the test can check afterwards that the call left the caller's
  // object unchanged.
  const params = { default: true }
  await customer.addDeliveryAddress(elmStreet, params)
  expect(params).toEqual({ default: true })
  // Delivery addresses come before billing addresses, although Oak St was added first.
  expect(streets(customer.allAddresses)).toEqual(['1 Elm St', '2 Oak St'])
  expect(customer).toMatchObject({ default_address: elmStreet, billing_address: oakStreet })

  const [home] = customer.deliveryAddresses
  // Only the flag is passed, without the address itself, and the street and city must survive the
  // edit.
  await customer.editDeliveryAddress(home!.id!, { default_billing_address: true })
  expect(customer.billing_address).toMatchObject(elmStreet)

  // This address is the default for both delivery and billing. Deleting it must not leave the
  // billing address pointing at it: Oak St, the remaining billing address, takes over.
  await customer.deleteDeliveryAddress(home!.id!)
  expect(customer).toMatchObject({ default_address: {}, deliveryAddresses: [] })
  expect(customer.billing_address).toMatchObject(oakStreet)
  expect(streets(customer.allAddresses)).toEqual(['2 Oak St'])
})

test('an address with the older field `street` gets a `street_address`, too', () => {
  // The same object stands in both lists and as the default, and each of the three places must end
  // up with a `street_address`.
  const home = { id: '7', street: '1 Elm St', default: true }
  customer.setUserInClient({
    customer_info: { addresses: [home], billing_addresses: [home], default_address: home },
  } as CustomerRecord)
  expect(streets(customer.allAddresses)).toEqual(['1 Elm St', '1 Elm St'])
  expect(customer.default_address?.street_address).toBe('1 Elm St')
})

test('a refused change of an address changes nothing and answers the reason', async () => {
  await customer.addDeliveryAddress(elmStreet)
  // A deep copy, so that a change inside a list or an address would show up too. `structuredClone`
  // throws on functions, so the customer's own fields have to stay plain data.
  const before = structuredClone(customer)
  backend.faults.refuse('deleteDeliveryAddress', { result: 4, description: 'Not now.' })
  // A refused deletion resolves with the backend's answer, whereas a refused `updateCustomer`
  // rejects, so callers have to look at the result here.
  const answer = await customer.deleteDeliveryAddress(customer.deliveryAddresses[0]!.id!)
  expect(answer.description).toBe('Not now.')
  expect(structuredClone(customer)).toEqual(before)
})

// The calls are wrapped in functions because this table is built before `beforeEach` has set
// `customer`.
test.each([
  ['addDeliveryAddress', () => customer.addDeliveryAddress(elmStreet), 'deliveryAddresses'],
  ['addBillingAddress', () => customer.addBillingAddress(elmStreet), 'billingAddresses'],
  ['addCreditCard', () => customer.addCreditCard('visa-4242-12-2031'), 'creditCards'],
] as const)(
  '%s succeeds if its answer is lost but the account has the addition',
  async (name, add, list) => {
    backend.faults.break(name, 500)
    await expect(add()).rejects.toMatchObject({ status: 500 })
    expect(customer[list]).toHaveLength(0)
    backend.faults.heal()
    // With 500 nothing was added, so the call must reject. With "dropped" the addition is made and
    // just the answer is lost, so the call must find it in the account and resolve as usual.
    backend.faults.break(name, 'dropped')
    expect(await add()).toMatchObject({ result: 0 })
    expect(customer[list]).toHaveLength(1)
  },
)

test('an address from another device does not hide that a new address failed to save', async () => {
  // The customer under test hasn't seen Oak St yet. If it took a longer list as proof of success,
  // one address instead of none would hide the failure, so it has to look for Elm St itself.
  await new Customer().addDeliveryAddress(oakStreet)
  backend.faults.break('addDeliveryAddress', 500)
  await expect(customer.addDeliveryAddress(elmStreet)).rejects.toMatchObject({ status: 500 })
})

test('a change of the profile leaves the cards as they are', async () => {
  await customer.addCreditCard('visa-4242-12-2031')
  await customer.updateCustomer('name', 'Ada L.')
  expect(customer).toMatchObject({ name: 'Ada L.', creditCards: [{ last_4: '4242' }] })

  backend.faults.refuse('updateCustomer', { result: 4, description: 'Not a name.' })
  await expect(customer.updateCustomer('name', '')).rejects.toMatchObject({
    description: 'Not a name.',
  })
})

test('a new default card shows at once, until the backend refuses it', async () => {
  await customer.addCreditCard('visa-4242-12-2031')
  await customer.addCreditCard('mastercard-5100-01-2030')
  const defaults = () => customer.creditCards.map(card => card.default)
  const token = customer.creditCards[1]!.token!

  for (const fail of [
    () => backend.faults.refuse('updateCreditCard', { result: 20, description: 'No.' }),
    () => backend.faults.break('updateCreditCard', 503),
  ]) {
    fail()
    const change = customer.setDefaultCard(token)
    // Checked before awaiting: the flag has to move in the same turn as the call, and move back
    // once the call has failed.
    expect(defaults()).toEqual([false, true])
    await expect(change).rejects.toBeDefined()
    expect(defaults()).toEqual([true, false])
    backend.faults.heal()
  }

  await customer.setDefaultCard(token)
  expect(defaults()).toEqual([false, true])
})

test('a gift card balance stays in the list after a change of the cards', async () => {
  const balance = { card_type: 'PaymentCredit' }
  // The balance is put straight into the list and not added through the backend. The new card must
  // go in front of it, which is why `creditCards[0]` is the Visa below.
  customer.creditCards = [
    new PaymentMethod({ payment_gateway: 'payment_credit', info: balance } as PaymentMethodRecord),
  ]
  await customer.addCreditCard('visa-4242-12-2031')
  await customer.setDefaultCard(customer.creditCards[0]!.token!)
  expect(customer.creditCards.map(method => method.cardType)).toEqual(['Visa', 'PaymentCredit'])
})

test('a late answer about a card does not bring back the old address and phone', async () => {
  await customer.addDeliveryAddress(elmStreet, { default: true })
  await customer.addCreditCard('visa-4242-12-2031')
  const held = backend.faults.holdAnswers('updateCreditCard')
  const change = customer.setDefaultCard(customer.creditCards[0]!.token!)
  await held.waitForRequests()
  await customer.addDeliveryAddress(oakStreet, { default: true })
  // Set on the customer only and never sent, so copying the phone number from any answer would
  // undo it.
  customer.phone_number = '4015550199'
  held.answerRequest(1)
  await change
  expect(customer).toMatchObject({ default_address: oakStreet, phone_number: '4015550199' })
  expect(streets(customer.allAddresses)).toEqual(['1 Elm St', '2 Oak St'])
  expect(customer.creditCards[0]).toMatchObject({ default: true, last_4: '4242' })
})

test('a late answer about the phone number does not remove an address added meanwhile', async () => {
  const held = backend.faults.holdAnswers('updateCustomer')
  const phone = customer.updateCustomer('phone_number', '4015550199')
  await held.waitForRequests()
  const address = customer.addDeliveryAddress(elmStreet)
  // The address isn't awaited before the phone's answer is released, because that would hang if
  // the customer sends one change after the other. The pause gives the address time to be saved
  // first if it doesn't wait.
  await new Promise(resolve => setTimeout(resolve, 50))
  held.answerRequest(1)
  await Promise.all([phone, address])
  expect(customer.phone_number).toBe('4015550199')
  expect(streets(customer.deliveryAddresses)).toEqual(['1 Elm St'])
})

test.each([
  ['new default', 'updateCreditCard'],
  ['new card', 'addCreditCard'],
] as const)(
  'a shopper can add a card while another card becomes the default, even if the %s is answered last',
  async (_, last) => {
    await customer.addCreditCard('visa-4242-12-2031')
    await customer.addCreditCard('mastercard-5100-01-2030')
    const choose = () => customer.setDefaultCard(customer.creditCards[1]!.token!)
    const add = () => customer.addCreditCard('amex-0005-03-2032')
    // `last` names the call whose answer is held. For "addCreditCard" the Amex is requested first,
    // the Mastercard becomes the default meanwhile, and the Amex answer arrives last; it must not
    // make the Visa the default again.
    const [late, quick] = last === 'addCreditCard' ? [add, choose] : [choose, add]

    const held = backend.faults.holdAnswers(last)
    const change = late()
    await held.waitForRequests()
    await quick()
    held.answerRequest(1)
    await change
    expect(customer.creditCards.map(card => [card.last_4, card.default])).toEqual([
      ['4242', false],
      ['5100', true],
      ['0005', false],
    ])
  },
)

test('the store credit is that of the store requested last, or unknown while it loads', async () => {
  const { storeCredits } = backend.database.customers[0]!
  // The backend counts in cents: 1500 shows as 15 on the customer, and 200 as 2.
  storeCredits.set(PROVIDENCE_ID, 1500).set(NEWPORT_ID, 200)
  await customer.getMerchantRelatedInfo(PROVIDENCE_ID)
  expect(customer.storeCredits).toBe(15)
  expect(customer.referralProgram?.invite_message).toBeDefined()

  const held = backend.faults.holdAnswers('getMerchantRelatedInfo')
  const late = customer.getMerchantRelatedInfo(PROVIDENCE_ID)
  await held.waitForRequests(1)
  const newest = customer.getMerchantRelatedInfo(NEWPORT_ID)
  await held.waitForRequests(2)
  // The 15 loaded before must be gone while requests are open, or it would pass for the credit of
  // the other store.
  expect(customer).toMatchObject({ storeCredits: undefined, referralProgram: undefined })
  held.answerRequest(2)
  await newest
  // The older request is answered last. Its caller still gets 15, but the customer keeps the 2 of
  // the store requested last.
  held.answerRequest(1)
  expect(await late).toMatchObject({ store_credits: 15 })
  expect(customer.storeCredits).toBe(2)
})

test('a copy of the customer in another window has all data that an order needs', async () => {
  await customer.addCreditCard('visa-4242-12-2031')
  const card = customer.creditCards[0]!
  customer.default_address = { street: '1 Elm St' }
  // The clone has no methods or getters, so `generateCustomer` has to manage with plain fields.
  // The choice is also left on `customer` itself, which the checks of `currentCardDetails` rely
  // on.
  const customerPartWith = (type: 'nonce' | 'token', val: string) => {
    customer.cardChoice = { type, val }
    return Customer.generateCustomer(structuredClone(customer))
  }

  expect(customerPartWith('token', card.token!)).toMatchObject({
    id: customer.id,
    phone_number: '4015550100',
    address: { street_address: '1 Elm St' },
    payment_method: {
      payment_method: card.token,
      payment_method_token: card.token,
      payment_gateway: 'braintree',
    },
  })
  expect(customer.currentCardDetails()).toBe(card)
  // `toEqual` also rules out extra fields: a nonce goes alone, without a token or gateway, and
  // matches no card in the list.
  expect(customerPartWith('nonce', 'from-a-wallet').payment_method).toEqual({
    nonce: 'from-a-wallet',
  })
  expect(customer.currentCardDetails()).toBeUndefined()

  const incomplete = new Error('Must include CreditCard info, UserId and PhoneNumber')
  expect(() => customerPartWith('token', '')).toThrow(incomplete)
  expect(() => Customer.generateCustomer({ ...customer, phone_number: '' })).toThrow(incomplete)
  expect(() => Customer.generateCustomer({})).toThrow(incomplete)
  // The empty token chosen a few steps above is still set, and it counts as no choice. An unlisted
  // nonce gives undefined instead of this error.
  expect(() => customer.currentCardDetails()).toThrow('No Card Selected')
})

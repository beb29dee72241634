// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { HOME_ADDRESS, SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { call, register } from '../bridge/remote-function'
import type { MerchantRecord } from '../client/records/merchant'
import { CustomerService } from './customer-service'

let backend: Backend
const customersSentToWindows: unknown[] = []
// Plays the part of the other windows: it records each customer that the service sends them.
register('Customer_CustomerChanged', async customer => {
  customersSentToWindows.push(customer)
})

beforeEach(async () => {
  backend = await startTestBackend()
  // Emptied in place, because the function registered above keeps adding to this same array.
  customersSentToWindows.length = 0
})
afterEach(() => backend.close())

const createStore = (id: string) => ({ id }) as MerchantRecord
// On a busy machine, a single long wait could end before the answers are handled.
const waitForAnswers = async () => {
  // Twenty short waits of at least 4 ms each let timers and messages take turns in between.
  for (let turns = 0; turns < 20; turns++) await new Promise(resolve => setTimeout(resolve, 4))
}
const toastText = () => document.querySelector('.toast .popup-body')?.textContent

/**
 * Signs Ada up and then forgets the messages that this caused, so that a test counts only what its
 * own steps send.
 */
async function signUpAda() {
  const service = new CustomerService()
  const customer = (await service.createUser(SHOPPER_ADA, PROVIDENCE_ID))!
  await waitForAnswers()
  customersSentToWindows.length = 0
  return { service, customer }
}

test('screens of this window learn of a sign-in and a sign-out before other windows', async () => {
  const service = new CustomerService()
  const order: string[] = []
  service.onChange(customer => order.push(`views: ${customer?.name}`))
  register('Customer_CustomerChanged', async customer => {
    order.push(`windows: ${customer?.name}`)
  })
  // Before anybody signs in, the customer is an empty record. After the sign-out below it is null,
  // and the status is "guest" instead of "unknown".
  expect([service.signInStatus(), service.getCustomer()]).toEqual(['unknown', {}])
  await service.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  await waitForAnswers()
  await service.logout()
  await waitForAnswers()
  // The first entry comes from `onChange` itself, which calls back at once with the empty record.
  // Other windows get no message for that.
  expect(order).toEqual([
    'views: undefined',
    'views: Ada',
    'windows: Ada',
    'views: undefined',
    'windows: undefined',
  ])
  expect([service.signInStatus(), service.getCustomer()]).toEqual(['guest', null])
})

test('a late answer for one shopper does not replace the next shopper', async () => {
  const { service, customer } = await signUpAda()
  const held = backend.faults.holdAnswers('updateCustomer')
  const change = service.changePhoneNumber(customer, '4015550199')
  // The request has to be under way before Ada signs out. Otherwise there would be no late answer
  // to test.
  await held.waitForRequests()
  await service.logout()
  await service.createUser({ ...SHOPPER_ADA, name: 'Bea', email: 'bea@example.com' }, PROVIDENCE_ID)
  // Ada's answer arrives only now, when Bea is already the customer.
  held.answerRequest(1)
  await change
  expect(service.getCustomer()?.name).toBe('Bea')
})

test('other windows can ask who is signed in', async () => {
  const { service } = await signUpAda()
  // The service has to begin answering before another window asks.
  service.answerGetCustomer()
  expect(await call('Customer_getCustomer')).toMatchObject({ name: 'Ada' })
})

test('the cart learns of a sign-in before the store has answered with the shopper’s credit', async () => {
  const service = new CustomerService()
  service.setMerchant(createStore(PROVIDENCE_ID))
  // Held back before the sign-up, so the first message can't contain any credit yet.
  const held = backend.faults.holdAnswers('getMerchantRelatedInfo')
  const customer = (await service.createUser(SHOPPER_ADA, PROVIDENCE_ID))!
  await held.waitForRequests()
  const isAda = expect.objectContaining({ name: 'Ada', storeCredits: undefined })
  // The list must have exactly one entry: the sign-in is announced without waiting for the credit.
  await expect.poll(() => customersSentToWindows).toEqual([isAda])
  held.answerRequest(1)
  // The answer with the credit leads to a second message.
  await expect.poll(() => customersSentToWindows.length).toBe(2)
  expect(customer.storeCredits).toBeDefined()
})

test('after a change of the store, no window shows the credit at the old store', async () => {
  const { service, customer } = await signUpAda()
  // The new store refuses to tell the credit, so no new value can hide an old one that was left
  // behind.
  backend.faults.refuse('getMerchantRelatedInfo', { result: 1, description: 'Gone' })
  // Set by hand as the credit at the old store.
  customer.storeCredits = 12
  service.setMerchant(createStore(NEWPORT_ID))
  await waitForAnswers()
  expect(customersSentToWindows).toHaveLength(1)
  expect(customer.storeCredits).toBeUndefined()
  // Choosing the same store again, as a new object with the same id, sends nothing more: the count
  // stays at 1.
  service.setMerchant(createStore(NEWPORT_ID))
  await waitForAnswers()
  expect(customersSentToWindows).toHaveLength(1)
})

test('other windows learn the new balance of a gift card', async () => {
  const { service, customer } = await signUpAda()
  const info = { card_type: 'PaymentCredit', meta_data: { current_balance: 50 } }
  const gift = { payment_method_token: 'gift', payment_gateway: 'payment_credit', info }
  backend.database.customers[0]!.cards.push(gift)
  // Loads the card with its balance of 50, so that the customer holds an outdated balance once the
  // backend's record changes.
  await customer.getUserDetails(undefined, 'user', PROVIDENCE_ID)
  // `gift` is the very object that was put into the database, so this changes the balance there
  // but not yet at the customer.
  gift.info = { ...info, meta_data: { current_balance: 20 } }
  await service.getMerchantRelatedInfo(createStore(PROVIDENCE_ID))
  await waitForAnswers()
  expect(customersSentToWindows).toMatchObject([{ creditCards: [{ currentBalance: 20 }] }])
})

test('an address that the backend refuses to remove stays in the list', async () => {
  const { service, customer } = await signUpAda()
  await service.addDeliveryAddress(customer, HOME_ADDRESS)
  await waitForAnswers()
  // Forgets the message about the added address, so that the 0 below speaks of the removal alone.
  customersSentToWindows.length = 0
  backend.faults.refuse('deleteDeliveryAddress', {
    result: 1,
    description: 'An order is on its way.',
  })
  const [home] = customer.deliveryAddresses
  // The caller gets the refusal as an error, and the shopper reads its description in a toast.
  await expect(service.removeDeliveryAddress(customer, home!)).rejects.toMatchObject({ result: 1 })
  await vi.waitFor(() => expect(toastText()).toBe('An order is on its way.'))
  // No window was told of a removal, and the address is still there: the list must not change
  // before the backend agrees.
  expect([customersSentToWindows.length, customer.deliveryAddresses.length]).toEqual([0, 1])
})

test('an address for deliveries can also be the billing address', async () => {
  const { service, customer } = await signUpAda()
  await service.addDeliveryAddress(customer, HOME_ADDRESS)
  const [home] = customer.deliveryAddresses
  // The address comes from the list for deliveries. It becomes the billing address with its new
  // apartment, but no second entry appears among the billing addresses.
  await service.changeBillingAddress(customer, home!, { apt: '4B' })
  expect(customer.billing_address).toMatchObject({ apt: '4B', default_billing_address: true })
  expect(customer.billingAddresses).toEqual([])

  await service.addDeliveryAddress(customer, { ...HOME_ADDRESS, title: 'Studio' })
  const studio = customer.deliveryAddresses[1]!
  // Here `default` concerns bills only: Studio becomes the billing address, while the default
  // address for deliveries is still the first one.
  await service.changeBillingAddress(customer, studio, { default: true })
  expect(customer.billing_address?.title).toBe('Studio')
  expect(customer.default_address?.id).toBe(home?.id)
})

// Credit of 0 can't be used even where the minimum is 0, and credit equal to the minimum is
// enough. With 4 of 10, $6.00 is missing. In points mode the gap of 7.3 between 12.7 and 20 is
// shown as a whole number, 7.
test.each([
  [{ storeCredits: 0 }, { minimum_store_credit_amount: 0 }, false, '$0.00'],
  [{ storeCredits: 5 }, { minimum_store_credit_amount: 0 }, true, '$0.00'],
  [{ storeCredits: 10 }, { minimum_store_credit_amount: 10 }, true, '$0.00'],
  [{ storeCredits: 4 }, { minimum_store_credit_amount: 10 }, false, '$6.00'],
  [
    { storeCredits: 12.7 },
    { minimum_store_credit_amount: 20, store_credit_points_mode: true },
    false,
    '7 Points',
  ],
])(
  'with %j at a store with %j, the shopper can pay with credit: %s, missing: %s',
  async (credit, rules, usable, missing) => {
    const service = new CustomerService()
    // The record has nothing but the credit, which is all that these checks need; the cast lets it
    // pass as a customer.
    service.updateCustomer(credit as never)
    const merchant = { ...createStore(PROVIDENCE_ID), ...rules }
    expect(service.canUseStoreCredits(merchant)).toBe(usable)
    expect(service.missingStoreCreditsFormatted(merchant)).toBe(missing)
    // Where shoppers set the amount of credit themselves, the answer is false in each row, even if
    // the credit could be used.
    expect(service.shouldUseStoreCredit({ ...merchant, user_defined_store_credit: true })).toBe(
      false,
    )
  },
)

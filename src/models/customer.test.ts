/*
 * Runs `Customer` against a test backend that records requests and can be told to drop, refuse,
 * break or hold answers. Most tests sign a shopper up first, because the later sign-ins and card
 * requests need an existing account. They then check the resulting customer, the error that a call
 * gives, or the recorded requests. The backend and the client's cookies carry the session from one
 * call to the next, so the order of calls within a test matters.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { orvix } from '../client/orvix'
import { Customer } from './customer'
import type { SignInKind } from './sign-in'

let backend: Backend
// Some tests count the recorded requests or expect none, and others leave faults switched on. So
// each test starts its own backend.
beforeEach(async () => {
  backend = await startTestBackend()
})
afterEach(() => backend.close())

const adaWithCountryCode = { ...SHOPPER_ADA, country_code: '1' }

test('the cookies identify the shopper from the sign-up to the sign-out', async () => {
  const customer = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  await customer.addCreditCard('visa-4242-12-2031')
  const again = await Customer.fromCookie(PROVIDENCE_ID)
  expect(again).toMatchObject({
    id: customer.id,
    name: 'Ada',
    email: 'ada@example.com',
    phone_number: '4015550100',
    client_token: expect.any(String),
    creditCards: [{ last_4: '4242' }],
  })
  // The cookies don't tell how the shopper signed in, so `fromCookie` passes "user" for everybody.
  expect(again.isLoggedInWith()).toBe('user')
  // The customer is sent to other windows; the password must not be.
  expect(JSON.stringify(customer)).not.toContain(SHOPPER_ADA.password)

  await again.logOut()
  // The rejection is the value null itself and not an `Error`, because `fromCookie` gives
  // `dataOrThrow` a formatter that returns null.
  await expect(Customer.fromCookie(PROVIDENCE_ID)).rejects.toBeNull()
})

test('a phone number and a code are enough to sign up and to sign in', async () => {
  expect(await Customer.initUserWithToken(adaWithCountryCode)).toContain('4015550100')
  const customer = await Customer.createUserWithToken(adaWithCountryCode, '123456', PROVIDENCE_ID)
  await customer.logOut()
  await Customer.sendLoginToken(SHOPPER_ADA)
  const data = { phone_number: SHOPPER_ADA.phone_number, token: '123456' }
  const again = await Customer.logIn('token', data, PROVIDENCE_ID)
  // The equal ids show that the code led to the existing account and made no second one. The kind
  // is now "token", whereas `createUserWithToken` reports "user".
  expect([again.id, again.isLoggedInWith()]).toEqual([customer.id, 'token'])
})

// Each row has the kind, the data given to `logIn`, and the parameters that must arrive. In the
// row for Apple, the caller's `bundle_id` and `provider` are both "other", and neither may replace
// the values that belong to the call.
test.each<[SignInKind, object, object]>([
  ['user', SHOPPER_ADA, { email: SHOPPER_ADA.email, password: SHOPPER_ADA.password }],
  ['facebook', { accessToken: 'Ada' }, { provider: 'facebook', accessToken: 'Ada' }],
  ['google', { access_token: 'Ada' }, { provider: 'google', access_token: 'Ada' }],
  [
    'apple',
    { identityToken: 'Ada', bundle_id: 'other', provider: 'other' },
    { provider: 'apple', identityToken: 'Ada', merchant_id: PROVIDENCE_ID },
  ],
])('signing in with %s', async (kind, data, sent) => {
  await (await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)).logOut()
  const customer = await Customer.logIn(kind, data as never, PROVIDENCE_ID, 'com.example.store')
  // The sign-up above is recorded too, but as `signUp`, which this prefix leaves out.
  const request = backend.requests.filter(({ operation }) => operation?.startsWith('signIn')).at(-1)
  expect(request?.parameters).toMatchObject({ ...sent, bundle_id: 'com.example.store' })
  expect([customer.isLoggedIn(), customer.isLoggedInWith()]).toEqual([true, kind])
})

test.each<[string, () => unknown]>([
  [
    'type must be user, token, facebook, apple or google and have data',
    () => Customer.logIn('password' as 'user', SHOPPER_ADA, PROVIDENCE_ID),
  ],
  [
    'type must be user, token, facebook, apple or google and have data',
    () => Customer.logIn('user', undefined as never, PROVIDENCE_ID),
  ],
  [
    'Must include email, name, password, password_confirmation',
    () => Customer.createUser({ ...SHOPPER_ADA, password_confirmation: '' }, PROVIDENCE_ID),
  ],
  [
    'Must include email, name, phone_number, country_code',
    () => Customer.initUserWithToken({ ...adaWithCountryCode, country_code: '' }),
  ],
  ["Must include the user's phone number", () => Customer.sendLoginToken({ phone_number: '' })],
])('"%s" is thrown at once and nothing is sent', (message, call) => {
  // The error must come from the call itself and not from a rejected promise. Making one of these
  // methods `async` would therefore fail here, even with the same message.
  expect(call).toThrow(new Error(message))
  expect(backend.requests).toEqual([])
})

test('a refusal has the backend’s reason', async () => {
  await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  // `createUser` rejects with a plain string, made of the formatter's prefix and the backend's
  // reason. `logIn` has no formatter, so below the rejection is an object with a `description`.
  await expect(Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)).rejects.toBe(
    'Failed creating a new user: There is an account with this e-mail address already.',
  )
  const wrong = { email: SHOPPER_ADA.email, password: 'wrong' }
  await expect(Customer.logIn('user', wrong, PROVIDENCE_ID)).rejects.toMatchObject({
    description: 'Wrong e-mail address or password.',
  })
})

test('a sign-in or sign-out whose answer is lost is recognised by the cookies', async () => {
  const { faults } = backend
  // The answer to this request sets the session's cookie. The lost answers below can't set it.
  await orvix().currentUser()
  for (const operation of ['signUp', 'signIn.with.emailPass', 'signOut'] as const)
    faults.break(operation, 'dropped')
  const ada = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  expect(ada.name).toBe('Ada')
  await ada.logOut()
  expect((await Customer.logIn('user', SHOPPER_ADA, PROVIDENCE_ID)).id).toBe(ada.id)

  // The status 503 means that the backend has signed nobody in or out. So these calls must fail.
  faults.break('signOut', 503)
  await expect(ada.logOut()).rejects.toMatchObject({ status: 503 })
  faults.break('signIn.with.emailPass', 503)
  // After the failed sign-out, the cookies still belong to Ada. Finding somebody signed in is thus
  // not enough to count as success: it must be the shopper who is signing in.
  const ines = { email: 'ines@example.com', password: 'a short winter' }
  await expect(Customer.logIn('user', ines, PROVIDENCE_ID)).rejects.toMatchObject({ status: 503 })
})

test('a shopper is signed in even if the account’s details fail to load', async () => {
  await (await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)).addCreditCard('visa-4242-12-2031')
  backend.faults.break('paymentMethods', 503)
  const withoutCards = await Customer.logIn('user', SHOPPER_ADA, PROVIDENCE_ID)
  expect(withoutCards).toMatchObject({ client_token: expect.any(String), creditCards: [] })

  // Without the details, the name comes from the sign-in's own answer. `client_token` has no such
  // substitute and stays undefined.
  backend.faults.refuse('userDetails', { result: 1 })
  const bare = await Customer.logIn('user', SHOPPER_ADA, PROVIDENCE_ID)
  expect(bare).toMatchObject({ name: 'Ada', creditCards: [], client_token: undefined })
  expect(bare.isLoggedInWith()).toBe('user')
})

test('a sign-in does not wait for a slow list of cards', async () => {
  await (await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)).addCreditCard('visa-4242-12-2031')
  const held = backend.faults.holdAnswers('paymentMethods')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const signIn = Customer.logIn('user', SHOPPER_ADA, PROVIDENCE_ID)
  // The timeout starts only when the list is requested, after the sign-in is answered. Moving the
  // clock earlier would pass before that timer exists, and `signIn` would go on waiting for the
  // held answer.
  await held.waitForRequests()
  await vi.advanceTimersByTimeAsync(3000)
  vi.useRealTimers()
  const ada = await signIn
  expect(ada.creditCards).toEqual([])
  // This has to start before `heal`, while the sign-in's list is still pending. It doesn't return
  // early despite the same store, because `lacksCards` is true, and once the list arrives it also
  // chooses a card.
  const cards = ada.loadStorePaymentMethods(PROVIDENCE_ID)
  backend.faults.heal()
  await cards
  expect(ada.cardChoice.last_4).toBe('4242')
  // One request was sent at the sign-up, and one at the sign-in. `loadStorePaymentMethods` has sent no third one.
  const lists = backend.requests.filter(({ operation }) => operation === 'paymentMethods')
  expect(lists).toHaveLength(2)
})

test('an invoice is offered only by the stores that accept it', async () => {
  const ada = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  await ada.addCreditCard('visa-4242-12-2031')
  const invoice = { payment_method_token: 'invoice', payment_gateway: 'out_of_band', info: {} }
  const list = vi.spyOn(orvix(), 'paymentMethods')
  const methodsAt = async (storeId: string, methods: object[]) => {
    list.mockResolvedValue({ result: 0, data: methods } as never)
    await ada.loadStorePaymentMethods(storeId)
    return ada.creditCards.map(({ token, last_4 }) => last_4 ?? token)
  }
  // The invoice has no `last_4`, so its token stands for it in the result. The card comes from the
  // customer and not from this answer.
  expect(await methodsAt(NEWPORT_ID, [invoice])).toEqual(['4242', 'invoice'])
  expect(await methodsAt(PROVIDENCE_ID, [])).toEqual(['4242'])
  // Providence is already the store loaded last, no card is missing and there is no gift card
  // balance. So the method returns without a request, and the invoice in the prepared answer is
  // never seen.
  expect(await methodsAt(PROVIDENCE_ID, [invoice])).toEqual(['4242'])
  list.mockRestore()
})

test('a sign-in whose cookies the browser blocks fails with a text about cookies', async () => {
  await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  // Result 2 matches `authorizationError`, so `loadAfterSignIn` throws, although the sign-in
  // itself was accepted. With result 1, as in an earlier test, the shopper would count as signed
  // in.
  backend.faults.refuse('userDetails', { result: 2, description: 'Please sign in first.' })
  await expect(Customer.logIn('user', SHOPPER_ADA, PROVIDENCE_ID)).rejects.toThrow(
    'your browser keeps our cookies away',
  )
})

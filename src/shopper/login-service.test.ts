// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { orvix } from '../client/orvix'
import { customerService } from './customer-service'
import { loginService } from './login-service'
import { paymentService } from './payment-service'

let backend: Backend
// Signing up also signs the shopper in, so each test starts with a signed-in customer.
beforeEach(async () => {
  backend = await startTestBackend()
  await customerService().createUser(SHOPPER_ADA, PROVIDENCE_ID)
})
afterEach(() => backend.close())

test('a shopper who signs out during the cookie login stays signed out', async () => {
  // Holds back the answer, so that the sign-out surely falls between the request and its answer.
  const held = backend.faults.holdAnswers('currentUser')
  const login = loginService().cookieLogin(PROVIDENCE_ID)
  await held.waitForRequests()
  await customerService().logout()
  held.releaseAll()
  // The sign-out raises `changeCount`, so `cookieLogin` drops the held answer and asks again. That
  // second attempt may reject, which counts here as nobody signed in.
  expect(await login.catch(() => null)).toBeNull()
  expect(customerService().loggedIn()).toBe(false)
})

test('a cookie login without an answer signs nobody out', async () => {
  // This failure isn't null, so `cookieLogin` can't take it as a sign that the browser has no
  // login cookies.
  backend.faults.break('currentUser', 503)
  await expect(loginService().cookieLogin(PROVIDENCE_ID)).rejects.toBeDefined()
  expect(customerService().loggedIn()).toBe(true)
})

test('the picked card stays picked after another cookie login, unless it was deleted elsewhere', async () => {
  const shopper = customerService()
  for (const card of ['visa-4242-12-2041', 'visa-1881-12-2041'])
    await shopper.getCustomer()!.addCreditCard(card)
  await loginService().cookieLogin(PROVIDENCE_ID)
  const { cardChoice, creditCards } = shopper.getCustomer()!
  // Takes the card that isn't chosen yet. With the chosen one, the test would also pass if each
  // login reset the choice.
  const { token, last_4 } = creditCards.find(card => card.token !== cardChoice.val)!
  Object.assign(cardChoice, { type: 'token', val: token, token, last_4 })
  await loginService().cookieLogin(PROVIDENCE_ID)
  expect(shopper.getCustomer()!.cardChoice.val).toBe(token)
  // Goes straight to the backend, so the customer in this window still has the card until the next
  // cookie login.
  await orvix().removeCreditCard(token!)
  await loginService().cookieLogin(PROVIDENCE_ID)
  expect(shopper.getCustomer()!.cardChoice.val).toBeNull()
})

test('a cookie login keeps the cards if they don’t load, and a card that was added meanwhile', async () => {
  const shopper = customerService()
  const getCardCount = () => shopper.getCustomer()!.creditCards.length
  await paymentService().addCreditCard(shopper.getCustomer()!, 'visa-4242-12-2041')
  // Only the request for the cards is refused. The login itself has to succeed, with the one card
  // kept.
  backend.faults.refuse('paymentMethods', { result: 1 })
  await loginService().cookieLogin(PROVIDENCE_ID)
  expect(getCardCount()).toBe(1)
  backend.faults.heal()
  const held = backend.faults.holdAnswers('paymentMethods')
  const login = loginService().cookieLogin(PROVIDENCE_ID)
  // The request for the cards is already under way when the second card is added, so its answer
  // may lack that card. Both must remain: 1 + 1 = 2.
  await held.waitForRequests()
  await paymentService().addCreditCard(shopper.getCustomer()!, 'visa-1881-12-2041')
  held.releaseAll()
  await login
  expect(getCardCount()).toBe(2)
})

test('a change that began before the cookie login brings back no card that was deleted elsewhere', async () => {
  const shopper = customerService()
  const customer = await paymentService().addCreditCard(shopper.getCustomer()!, 'visa-4242-12-2041')
  await orvix().removeCreditCard(customer.creditCards[0]!.token!)
  // The phone number's answer arrives last, after the login has learned of the deleted card. The
  // change then passes its own customer to the service, so that object must have lost the card
  // too. This works because `cookieLogin` updates the existing customer with `updateFrom` when the
  // id is the same, and doesn't put a new object in its place.
  const held = backend.faults.holdAnswers('updateCustomer')
  const change = shopper.changePhoneNumber(customer, '4015550199')
  await held.waitForRequests()
  await loginService().cookieLogin(PROVIDENCE_ID)
  held.releaseAll()
  await change
  expect(shopper.getCustomer()).toMatchObject({ phone_number: '4015550199', creditCards: [] })
})

test('a refused request for a new password shows the backend’s reason', async () => {
  // The backend does answer here, but with a refusal. `forgotPassword` throws that answer to
  // itself, shows its description and returns false instead of rejecting.
  backend.faults.refuse('sendPassword', { result: 1, description: 'No letters today.' })
  expect(await loginService().forgotPassword(SHOPPER_ADA.email, PROVIDENCE_ID)).toBe(false)
  expect(document.querySelector('.toast')?.textContent).toContain('No letters today.')
})

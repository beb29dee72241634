// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../../stand-ins/shoppers'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { storage } from '../../common/storage-service'
import { customerService } from '../customer-service'
import { saveSignUpDetails } from './sign-up-reason'
import { SignUpState } from './sign-up-state'

/**
 * One page object serves all tests, so its mocks would add up calls from test to test if they
 * weren't cleared.
 */
const page = { merchantId: PROVIDENCE_ID, onRegister: vi.fn(), onClose: vi.fn() }
let backend: Backend

beforeEach(async () => {
  // Details saved by one test must not fill the form of the next.
  localStorage.clear()
  storage().initWebMobile()
  backend = await startTestBackend()
  vi.clearAllMocks()
})
afterEach(() => backend.close())

/**
 * Details must be saved before this call, because `start` reads them once. Without the await,
 * `step` would still be undefined.
 */
async function openSignUp() {
  const signUp = new SignUpState(() => page)
  await signUp.start()
  return signUp
}

test('a shopper whose phone number has no account can sign up with a code', async () => {
  saveSignUpDetails({ reason: 'phone_login', phone: '401 555 0164' })
  const signUp = await openSignUp()
  expect(signUp).toMatchObject({ step: 'phone', phone: '401 555 0164', email: '' })
  // The space after the name is deliberate: the account must get the trimmed 'Mara Okafor'.
  signUp.setFields({ name: 'Mara Okafor ', email: 'mara@example.com' })
  await signUp.sendCode()
  signUp.setFields({ code: '999999' })
  await signUp.registerWithCode()
  // A refused code keeps the step and the typed digits.
  expect(signUp).toMatchObject({ step: 'code', code: '999999' })
  expect(signUp.errorText).toContain('This code is wrong or too old.')
  signUp.setFields({ code: '123456' })
  await signUp.registerWithCode()
  expect(page.onRegister).toHaveBeenCalledWith(expect.objectContaining({ name: 'Mara Okafor' }))
  expect(signUp).toMatchObject({ code: '', phone: '401 555 0164' })
})

test('a sign-up by email does not send a phone number that was typed at an earlier sign-in', async () => {
  saveSignUpDetails({ reason: 'phone_login', phone: '401 555 0164' })
  // This call has no phone, so it replaces just the stored reason. The number from the first call
  // remains in the storage and is loaded into `phone`, yet `register` must leave it out.
  saveSignUpDetails({ reason: 'signup' })
  const { name, email, password } = SHOPPER_ADA
  const signUp = await openSignUp()
  signUp.setFields({ name, email, password, passwordConfirmation: password })
  await signUp.register()
  expect(customerService().getCustomer()).toMatchObject({ name, phone_number: '' })
})

test('the typed password stays in the form until the shopper has signed up', async () => {
  // Takes the email address in advance, so that the first `register` is refused.
  await customerService().createUser(SHOPPER_ADA, PROVIDENCE_ID)
  const signUp = await openSignUp()
  const { name, email, password } = SHOPPER_ADA
  signUp.setFields({ name, email, password, passwordConfirmation: password })
  await signUp.register()
  expect(signUp).toMatchObject({ step: 'password', password, passwordConfirmation: password })
  expect(signUp.errorText).toContain('There is an account with this e-mail address already.')
  signUp.setFields({ email: 'another@example.com' })
  await signUp.register()
  // Once in total: the refused try must not have called it.
  expect(page.onRegister).toHaveBeenCalledOnce()
  expect(signUp).toMatchObject({
    email: 'another@example.com',
    password: '',
    passwordConfirmation: '',
  })
})

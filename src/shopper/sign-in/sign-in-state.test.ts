// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../../stand-ins/shoppers'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { storage } from '../../common/storage-service'
import { customerService } from '../customer-service'
import { loadSignUpDetails } from '../sign-up/sign-up-reason'
import { SignInState } from './sign-in-state'

/**
 * Shared by the tests, including its two mocks, so their calls have to be cleared before each
 * test.
 */
const page = { merchantId: PROVIDENCE_ID, onLogin: vi.fn(), onGoToRegister: vi.fn() }
let backend: Backend
let signIn: SignInState

// The account has to exist before a test signs in, and the logout makes the test start as a guest.
// The mocks are cleared after this setup, so toHaveBeenCalledOnce counts only calls from the test
// itself.
beforeEach(async () => {
  storage().initWebMobile()
  backend = await startTestBackend()
  await customerService().createUser(SHOPPER_ADA, PROVIDENCE_ID)
  await customerService().logout()
  vi.clearAllMocks()
  signIn = new SignInState(() => page)
})
// Each test starts a backend of its own, so each one has to be closed.
afterEach(() => backend.close())

test('a typed password stays in the field until the shopper has signed in', async () => {
  signIn.email = SHOPPER_ADA.email
  await signIn.continueWithEmail()
  expect(signIn.step).toBe('password')
  signIn.setPassword('barolo')
  await signIn.signInWithPassword()
  expect(signIn).toMatchObject({ step: 'password', password: 'barolo' })
  expect(signIn.errorText).toBe('Wrong e-mail address or password.')

  // Typing again removes the error at once, before the next attempt.
  signIn.setPassword(SHOPPER_ADA.password)
  expect(signIn.errorText).toBeUndefined()
  await signIn.signInWithPassword()
  expect(page.onLogin).toHaveBeenCalledWith(expect.objectContaining({ name: 'Ada' }))
  // Success resets the step and the password, but keeps the email.
  expect(signIn).toMatchObject({ step: 'methods', email: SHOPPER_ADA.email, password: '' })
})

test('the form asks for a code only after the backend has sent one', async () => {
  signIn.phone = '401 555 0100'
  backend.faults.refuse('sendLoginToken', { result: 1, description: 'No texts today.' })
  await signIn.continueWithPhone()
  // The step was never set to "phone" here, so after the refusal it is still the first one,
  // "methods".
  expect(signIn.step).toBe('methods')
  backend.faults.heal()
  await signIn.continueWithPhone()
  expect(signIn.step).toBe('code')
  signIn.setCode('123456')
  // A status of 500 is no refusal with a reason, unlike the wrong password above. So no error text
  // appears at the field, and the code stays for a second attempt.
  backend.faults.break('signIn.with.token', 500)
  await signIn.signInWithCode()
  expect([signIn.errorText, signIn.code]).toEqual([undefined, '123456'])
  backend.faults.heal()
  await signIn.signInWithCode()
  expect(page.onLogin).toHaveBeenCalledOnce()
  // The code is emptied after its use, while the phone number stays as typed.
  expect([signIn.code, signIn.phone]).toEqual(['', '401 555 0100'])
})

// Each row holds what is typed, the method to call and the expected reason. "as const" keeps the
// method names as literal types, so that they can index signIn.
test.each([
  [{ email: 'new@example.com' }, 'continueWithEmail', 'email_login'],
  [{ phone: '401 555 0199' }, 'continueWithPhone', 'phone_login'],
] as const)(
  'a sign-in with %j, which has no account, leads to the sign-up',
  async (typed, continueSignIn, reason) => {
    Object.assign(signIn, typed)
    await signIn[continueSignIn]()
    expect(page.onGoToRegister).toHaveBeenCalledOnce()
    // What was typed has to arrive in the sign-up details along with the reason.
    expect(await loadSignUpDetails()).toMatchObject({ ...typed, reason })
  },
)

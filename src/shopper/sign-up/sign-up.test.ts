// @vitest-environment jsdom
import '../../../stand-ins/own-messages'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE } from '../../../stand-ins/backend/shop/stores'
import { openBackend } from '../../../stand-ins/open-backend'
import { ADA } from '../../../stand-ins/shoppers'
import { storage } from '../../common/storage-service'
import { customerService } from '../customer-service'
import { SignUp } from './sign-up'
import { saveSignUpDetails } from './sign-up-reason'

/**
 * All tests share this host, so its mocks are cleared before each one. Otherwise the check for a
 * single onRegister call would also count sign-ups from earlier tests.
 */
const host = { merchantId: PROVIDENCE, onRegister: vi.fn(), onClose: vi.fn() }
let backend: Backend

beforeEach(async () => {
  localStorage.clear()
  storage().initWebMobile()
  backend = await openBackend()
  vi.clearAllMocks()
})
afterEach(() => backend.close())

/**
 * start() overwrites email and phone with the saved details, so a test saves details before this
 * call and types with set() after it.
 */
async function opened() {
  const signUp = new SignUp(() => host)
  await signUp.start()
  return signUp
}

test('whoever tried an unknown phone is asked for the rest, and gets in with a code', async () => {
  saveSignUpDetails({ reason: 'phone_login', phone: '401 555 0164' })
  const signUp = await opened()
  expect(signUp).toMatchObject({ step: 'phone', phone: '401 555 0164', email: '' })
  // The space after the name is deliberate: phoneUser trims it, and the host must get the name
  // without it.
  signUp.set({ name: 'Mara Okafor ', email: 'mara@example.com' })
  await signUp.sendCode()
  signUp.set({ code: '999999' })
  await signUp.registerWithCode()
  // A refused code makes finish() return before it clears any fields, so the step and the typed
  // code stay.
  expect(signUp).toMatchObject({ step: 'code', code: '999999' })
  expect(signUp.refusal).toContain('This code is wrong or too old.')
  signUp.set({ code: '123456' })
  await signUp.registerWithCode()
  expect(host.onRegister).toHaveBeenCalledWith(expect.objectContaining({ name: 'Mara Okafor' }))
  // Success empties the code and the passwords, but not the phone number.
  expect(signUp).toMatchObject({ code: '', phone: '401 555 0164' })
})

test('a phone number that was tried in vain is in no account that is opened by e-mail', async () => {
  saveSignUpDetails({ reason: 'phone_login', phone: '401 555 0164' })
  saveSignUpDetails({ reason: 'signup' })
  const { name, email, password } = ADA
  const signUp = await opened()
  signUp.set({ name, email, password, repetition: password })
  // register() builds its user without the phone field, so the account has no number whatever
  // start() has loaded.
  await signUp.register()
  expect(customerService().getCustomer()).toMatchObject({ name, phone_number: '' })
})

test('a refused sign-up keeps what was typed; one that worked keeps no password', async () => {
  // The address must be taken before the form tries it, so that the first register() is refused.
  await customerService().createUser(ADA, PROVIDENCE)
  const signUp = await opened()
  const { name, email, password } = ADA
  signUp.set({ name, email, password, repetition: password })
  await signUp.register()
  expect(signUp).toMatchObject({ step: 'password', password, repetition: password })
  expect(signUp.refusal).toContain('There is an account with this e-mail address already.')
  signUp.set({ email: 'another@example.com' })
  await signUp.register()
  // Two tries, one call: the refused one must not reach the host.
  expect(host.onRegister).toHaveBeenCalledOnce()
  expect(signUp).toMatchObject({ email: 'another@example.com', password: '', repetition: '' })
})

// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test } from 'vitest'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../stand-ins/shoppers'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { call } from '../bridge/remote-function'
import { Customer } from '../models/customer'
import { initiateLogin } from './login-or-register'

test('a sign-in in the account’s panel closes a sign-in pop-up on the page', async () => {
  const backend = await startTestBackend()
  // Not awaited yet, because the promise settles only when the pop-up closes.
  const shopper = initiateLogin(PROVIDENCE_ID)
  const { id } = await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID)
  // The message carries only the id. The name expected below comes from the shopper whom
  // `LoginPopup` loads with `cookieLogin`.
  void call('Customer_CustomerChanged', { id } as never)
  expect(await shopper).toMatchObject({ id, name: SHOPPER_ADA.name })
  // `initiateLogin` removes its class from the body after the pop-up has closed.
  expect(document.body.className).toBe('')
  await backend.close()
})

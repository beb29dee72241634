import type { FrameLocator } from 'playwright-core'
import { JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'

/** Signs a shopper in, by default June, in the open account of a merchant's site. */
export async function signInAt(
  account: FrameLocator,
  email = JUNES_EMAIL,
  password = SHOPPER_JUNE.password,
) {
  await account.getByText('Continue with Email').click()
  await account.getByPlaceholder('Email *').fill(email)
  await account.getByText('Next').click()
  await account.getByPlaceholder('Password *').fill(password)
  await account.getByRole('button', { name: 'Login' }).click()
}

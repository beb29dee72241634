// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { PROVIDENCE_ID } from '../../../../stand-ins/backend/shop/stores'
import { SHOPPER_ADA } from '../../../../stand-ins/shoppers'
import { startTestBackend } from '../../../../stand-ins/start-test-backend'
import { orvix } from '../../../client/orvix'
import { storage } from '../../../common/storage-service'
import { Customer } from '../../../models/customer'
import { customerService } from '../../../shopper/customer-service'
import { Router } from '../../../view/router'
import { appRouter } from '../app-router'
import { orderFlow } from '../order-flow'
import { phoneScreens } from '../phone-screens'
import { logOut } from './log-out'

test('on a slow line, a sign-out waits until the last bottle is in the account', async () => {
  const backend = await startTestBackend()
  // `logOut` ends by going to the home screen, so the app's router must exist before it is called.
  appRouter.provide(() => new Router(phoneScreens))
  storage().initWebMobile()
  customerService().customerLoggedIn(
    await Customer.createUser(SHOPPER_ADA, PROVIDENCE_ID),
    'cookie',
  )
  const hasSignedOut = () => backend.requests.some(({ operation }) => operation === 'signOut')

  // While this answer is held back, the cart counts as unsaved and `waitUntilSaved` keeps the
  // sign-out pending.
  const answer = backend.faults.holdAnswers('cartSync.update')
  const option = { option_id: 'magnum', merchant_id: PROVIDENCE_ID, price: 40 }
  await orderFlow().cartService.tryToAdd({ product: { id: 'cava', option }, quantity: 1 })
  // Awaiting this here would block the test for good, because the held answer is released only
  // further down.
  const loggedOut = logOut()
  // Makes sure that the cart's request is really on its way, so that the check below doesn't pass
  // too early.
  await answer.waitForRequests()
  // A sign-out that hadn't waited would have arrived before this request.
  await orvix().currentUser()
  expect(hasSignedOut()).toBe(false)
  answer.releaseAll()
  await vi.waitFor(() => expect(hasSignedOut()).toBe(true))
  // After the request, `logOut` still has to forget the login, clear the cart and change the
  // screen, so the backend stays open until then.
  await loggedOut
  await backend.close()
})

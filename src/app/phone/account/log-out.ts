import { failureCode } from '../../../client/failure-text'
import { customerService } from '../../../shopper/customer-service'
import { appRouter } from '../app-router'
import { offlineService } from '../device/offline-service'
import { orderFlow } from '../order-flow'
import { forgetLogin } from './saved-login'

/** Signs the shopper out. The next shopper on this phone starts at the home screen, with an empty cart. */
export async function logOut() {
  const { cartService } = orderFlow()
  await cartService.waitUntilSaved()
  try {
    await customerService().logout()
  } catch (failure) {
    console.error('Tried to logout. Got no or invalid response.', failureCode(failure))
    offlineService().systemIsDown()
    throw failure
  }
  await forgetLogin()
  cartService.clearAfterSignOut()
  await appRouter().go('core.views')
}

import { cartPosts } from '../../../models/cart-posts'
import { customerService } from '../../../shopper/customer-service'
import { offline } from '../device/offline-service'
import { orderShell } from '../order-shell'
import { phoneStates } from '../phone-states'
import { currentStore } from '../store-in-app'
import { forgetLogin } from './keep-login'

/** Signs the shopper out. Whoever uses the phone next finds the shop as it opens, with an empty cart. */
export async function logOut() {
  try {
    await customerService().logout()
  } catch (failure) {
    console.error('Tried to logout. Got no or invalid response.', failure)
    offline().systemIsDown()
    throw failure
  }
  await forgetLogin()
  const { id } = currentStore().merchant
  orderShell().owner.setMerchant(id)
  // Where the phone keeps its cookies, nobody's cart still has what she put in before she signed in.
  cartPosts.send(id, { actions: [], items: [] })
  await phoneStates().go('core.views')
}

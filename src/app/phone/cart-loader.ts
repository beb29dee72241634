import { customerService } from '../../shopper/customer-service'
import { lazyService } from '../../tools/lazy-service'
import { startStopwatch } from '../../tools/stopwatch'
import { currentStore } from './current-store'
import { orderFlow } from './order-flow'

/** After a shorter time in the background, in ms, the app shows the cart as it was. */
const SHORT_ABSENCE_MS = 60_000

/**
 * Loads the stored cart when the app changes to another store, when another shopper signs in, and when the
 * shopper returns to the app. Waits until the app knows who is signed in.
 */
class CartLoader {
  private storeId = ''
  /** Undefined for a guest, and as long as `isSignInKnown` is false. */
  private customerId?: string
  private isSignInKnown = false

  start() {
    currentStore().onChange(() => this.loadIfChanged())
    customerService().onChange(() => this.loadIfChanged())
    // Phones keep an app open for days. Meanwhile the shopper may order the bottles on another device.
    let timeSinceLeft = startStopwatch()
    document.addEventListener('visibilitychange', () => {
      if (document.hidden) timeSinceLeft = startStopwatch()
      else if (this.customerId && timeSinceLeft() > SHORT_ABSENCE_MS)
        orderFlow().cartService.load(this.storeId)
    })
  }

  private loadIfChanged() {
    const { id } = currentStore().merchant
    if (!id) return
    const { cartService } = orderFlow()
    const isOtherStore = id !== this.storeId
    this.storeId = id
    // Begins with an empty cart, because a cart has products of one store only.
    if (isOtherStore) cartService.setMerchant(id)
    const isOtherShopper = this.detectShopperChange()
    if (this.isSignInKnown && (isOtherStore || isOtherShopper)) cartService.load(id)
  }

  /** Remembers who is signed in. Returns whether another stored cart has to be loaded for them. */
  private detectShopperChange(): boolean {
    const shopper = customerService()
    const { customerId: idBefore, isSignInKnown: wasKnown } = this
    this.isSignInKnown = shopper.signInStatus() !== 'unknown'
    this.customerId = this.isSignInKnown ? shopper.getCustomer()?.id : undefined
    if (this.customerId === idBefore) return this.isSignInKnown !== wasKnown
    // A sign-out and an expired login look the same here. After an expired login the shopper's cart has to
    // stay on the screen, so no guest's cart is loaded.
    return Boolean(this.customerId)
  }
}

export const cartLoader = lazyService(() => new CartLoader())

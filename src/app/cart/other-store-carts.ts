import { Cart } from '../../models/cart'
import { cartPosts } from '../../models/cart-posts'
import { runInOneTab } from '../../models/one-tab'
import type { DeviceCarts } from './device-carts'

/**
 * Saves what the shopper has left in the carts of other stores, also before she signed in, to her
 * account. Until then the device keeps these carts. Each is merged with the stored cart of its store.
 */
export class OtherStoreCarts {
  private readonly carts = new Map<string, Cart>()

  constructor(private readonly deviceCarts: DeviceCarts) {}

  /** Saves the carts of all stores but the one whose cart is on the screen. */
  saveToAccount(shownStoreId: string) {
    if (!cartPosts().shopperId) return
    for (const storeId of this.deviceCarts.storeIds)
      if (storeId !== shownStoreId && !this.carts.has(storeId)) void this.saveInOneTab(storeId)
  }

  private async saveInOneTab(storeId: string) {
    const cart = new Cart('delivery')
    // Set before the tab has the lock: if the shopper returns to this store meanwhile, `stop` finds it.
    this.carts.set(storeId, cart)
    const save = async () => {
      await this.save(storeId, cart)
      return true
    }
    const isSavedHere = await runInOneTab(`cart ${storeId}`, save, false)
    if (!isSavedHere && this.carts.get(storeId) === cart) this.carts.delete(storeId)
  }

  /** Also settles after `stop`: that releases the lock for the tab that saves this cart next. */
  private async save(storeId: string, cart: Cart): Promise<void> {
    const isWanted = () => this.carts.get(storeId) === cart
    if (!isWanted()) return
    cart.stored.isLoading = true
    return new Promise(end => {
      cart.onChange(() => (isWanted() ? void this.deviceCarts.keepIfNeeded(cart) : end()))
      const load = async () => {
        const lines = await this.deviceCarts.restoreInto(storeId, () => isWanted() && cart)
        if (lines) await cart.loadFromRemote(storeId)
        else cart.clear()
      }
      void load().then(end)
    })
  }

  /** Stops saving the carts of stores to which the shopper returns; all of them, after she signed out. */
  stop(storeIds: Iterable<string> = this.carts.keys()) {
    for (const storeId of storeIds) {
      const cart = this.carts.get(storeId)
      this.carts.delete(storeId)
      cart?.clear()
    }
  }

  /** Whether some of these carts are not in the shopper's account yet. */
  get hasUnsavedChanges(): boolean {
    return [...this.carts.values()].some(({ stored }) => stored.isLoading)
  }
}

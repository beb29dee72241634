import { Cart } from '../../models/cart'
import { cartPosts } from '../../models/cart-posts'
import { runInOneTab } from '../../models/one-tab'
import type { DeviceCarts } from './device-carts'

/**
 * Saves to the shopper's account what she has left in the carts of other stores, even before she signed in.
 * Each of these carts is merged with the stored cart of its store. Until it is saved, the device keeps a
 * copy.
 */
export class OtherStoreCarts {
  /** For each store id, the cart that is being saved, or has been. */
  private readonly carts = new Map<string, Cart>()

  constructor(private readonly deviceCarts: DeviceCarts) {}

  /** Saves the carts of all stores except the one whose cart is on the screen. */
  saveToAccount(shownStoreId: string) {
    if (!cartPosts().shopperId) return
    for (const storeId of this.deviceCarts.storeIds)
      if (storeId !== shownStoreId && !this.carts.has(storeId)) void this.saveInOneTab(storeId)
  }

  private async saveInOneTab(storeId: string) {
    const cart = new Cart('delivery')
    // Added before this tab has the lock, so that `stop` finds the cart if the shopper returns to its store
    // meanwhile.
    this.carts.set(storeId, cart)
    const save = async () => {
      await this.save(storeId, cart)
      return true
    }
    const isSavedHere = await runInOneTab(`cart ${storeId}`, save, false)
    if (!isSavedHere && this.carts.get(storeId) === cart) this.carts.delete(storeId)
  }

  /**
   * Saves one cart. The promise settles after `stop`, too, so that the lock is free for the next tab that
   * saves this cart.
   */
  private async save(storeId: string, cart: Cart): Promise<void> {
    const isWanted = () => this.carts.get(storeId) === cart
    if (!isWanted()) return
    cart.sync.isLoading = true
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

  /**
   * Stops saving the carts of these stores, because the shopper returns to them. Without store ids, stops
   * saving all carts, because she has signed out.
   */
  stopSaving(storeIds: Iterable<string> = this.carts.keys()) {
    for (const storeId of storeIds) {
      const cart = this.carts.get(storeId)
      this.carts.delete(storeId)
      cart?.clear()
    }
  }

  /** Whether the cart of any other store is not in the shopper's account yet. */
  get hasUnsavedChanges(): boolean {
    return [...this.carts.values()].some(({ sync }) => sync.isLoading)
  }
}

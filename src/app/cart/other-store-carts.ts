import { Cart } from '../../models/cart'
import { cartSender } from '../../models/cart-sender'
import { runInOneTab } from '../../models/order-lock'
import type { DeviceCarts } from './device-carts'

/**
 * Saves the carts that a shopper has left at other stores to the shopper's account, even those that they
 * filled as a guest. Each cart is merged with the one that the account has for the same store. The browser
 * keeps its copy of a cart until the account has it.
 */
export class OtherStoreCarts {
  /** For each store id, the cart that is being saved, or has been. */
  private readonly carts = new Map<string, Cart>()

  constructor(private readonly deviceCarts: DeviceCarts) {}

  /** Saves the carts of all stores except the one whose cart is on the screen. */
  saveToAccount(shownStoreId: string) {
    if (!cartSender().shopperId) return
    for (const storeId of this.deviceCarts.storeIds)
      if (storeId !== shownStoreId && !this.carts.has(storeId)) void this.saveInOneTab(storeId)
  }

  /** Merges the browser's copy of this store's cart with the account's cart, if the account may still lack it. */
  saveAgain(storeId: string, shownStoreId: string) {
    this.stopSaving([storeId])
    this.saveToAccount(shownStoreId)
  }

  private async saveInOneTab(storeId: string) {
    const cart = new Cart('delivery')
    // If the shopper returns to this store before `save` starts, `stopSaving` has to find the cart here.
    this.carts.set(storeId, cart)
    const save = async () => {
      await this.save(storeId, cart)
      return true
    }
    const isSavedHere = await runInOneTab(`cart ${storeId}`, save, false)
    if (!isSavedHere && this.carts.get(storeId) === cart) this.carts.delete(storeId)
  }

  /**
   * Other tabs can't save this cart until the returned promise settles. So the promise must also settle when
   * `stopSaving` ends the work early.
   */
  private async save(storeId: string, cart: Cart): Promise<void> {
    const isWanted = () => this.carts.get(storeId) === cart
    if (!isWanted()) return
    cart.storedCartSync.isLoading = true
    return new Promise(end => {
      cart.onChange(() => (isWanted() ? void this.deviceCarts.keepCopyIfNeeded(cart) : end()))
      const load = async () => {
        const lines = await this.deviceCarts.addCopyToCart(storeId, () => isWanted() && cart)
        if (lines) await cart.loadFromRemote(storeId)
        else cart.clear()
      }
      void load().then(end)
    })
  }

  /**
   * Stops saving the carts of these stores, because the shopper has returned to them. Without store ids,
   * stops saving all carts, because the shopper has signed out.
   */
  stopSaving(storeIds: Iterable<string> = this.carts.keys()) {
    for (const storeId of storeIds) {
      const cart = this.carts.get(storeId)
      this.carts.delete(storeId)
      cart?.clear()
    }
  }

  /** Whether a cart of another store is still on its way to the shopper's account. */
  get hasUnsavedChanges(): boolean {
    return [...this.carts.values()].some(({ storedCartSync }) => storedCartSync.isLoading)
  }
}

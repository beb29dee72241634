import { Cart } from '../../models/cart'
import { cartSender } from '../../models/cart-sender'
import { runInOneTab } from '../../models/one-tab'
import type { DeviceCarts } from './device-carts'

/**
 * Saves to the shopper's account what they have left in the carts of other stores, also what they left there
 * as a guest. Each of these carts is merged with the backend's copy of the same cart. The browser keeps its
 * own copy until then.
 */
export class OtherCartsSaver {
  /** For each store id, the cart that is being saved, or has been. */
  private readonly carts = new Map<string, Cart>()

  constructor(private readonly deviceCarts: DeviceCarts) {}

  /** Saves the carts of all stores except the one whose cart is on the screen. */
  saveToAccount(shownStoreId: string) {
    if (!cartSender().shopperId) return
    for (const storeId of this.deviceCarts.keptStoreIds)
      if (storeId !== shownStoreId && !this.carts.has(storeId)) void this.saveInOneTab(storeId)
  }

  private async saveInOneTab(storeId: string) {
    const cart = new Cart('delivery')
    // Only one tab at a time may save this cart. While this tab waits for its turn, the shopper may return to
    // the cart's store: `stopSaving` then has to find the cart here.
    this.carts.set(storeId, cart)
    const save = async () => {
      await this.save(storeId, cart)
      return true
    }
    const isSavedHere = await runInOneTab(`cart ${storeId}`, save, false)
    if (!isSavedHere && this.carts.get(storeId) === cart) this.carts.delete(storeId)
  }

  /** Saves one cart. The promise settles after `stopSaving`, too, so that another tab can save this cart. */
  private async save(storeId: string, cart: Cart): Promise<void> {
    const isWanted = () => this.carts.get(storeId) === cart
    if (!isWanted()) return
    cart.sync.isLoading = true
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
   * For a shopper who returns to these stores: stops saving their carts. Without store ids, for a shopper who
   * signs out: stops saving all carts.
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

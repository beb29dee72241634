import { Cart } from '../../models/cart'
import { cartPosts } from '../../models/cart-posts'
import { runInOneTab } from '../../models/one-tab'
import type { DeviceCarts } from './device-carts'

/**
 * Gets into a shopper's account what she has left in the carts of other stores, also before she signed
 * in: each is kept on the device until then, and joins the stored one as if she were back there.
 */
export class OtherStoreCarts {
  private readonly carts = new Map<string, Cart>()

  constructor(private readonly kept: DeviceCarts) {}

  /** All but the one that she has before her. */
  saveToAccount(hereId: string) {
    if (!cartPosts().shopperId) return
    for (const storeId of this.kept.storeIds)
      if (storeId !== hereId && !this.carts.has(storeId)) void this.storeOnce(storeId)
  }

  private async storeOnce(storeId: string) {
    const cart = new Cart('delivery')
    // Until the lock is there, `stop` may have been called: the shopper may be back at this store.
    this.carts.set(storeId, cart)
    const store = async () => {
      await this.storeAt(storeId, cart)
      return true
    }
    const isMine = await runInOneTab(`cart ${storeId}`, store, false)
    if (!isMine && this.carts.get(storeId) === cart) this.carts.delete(storeId)
  }

  /** Settles also when it is stopped: another tab, or this one, may go on with it. */
  private async storeAt(storeId: string, cart: Cart): Promise<void> {
    const isWanted = () => this.carts.get(storeId) === cart
    if (!isWanted()) return
    cart.stored.isLoading = true
    return new Promise(end => {
      cart.onChange(() => (isWanted() ? void this.kept.keepIfNeeded(cart) : end()))
      const load = async () => {
        const isKept = await this.kept.restoreInto(storeId, () => isWanted() && cart)
        if (isKept) await cart.loadFromRemote(storeId)
        else cart.clear()
      }
      void load().then(end)
    })
  }

  /** She is back there, or somebody else shops here: then at none of them. */
  stop(storeIds: Iterable<string> = this.carts.keys()) {
    for (const storeId of storeIds) {
      const cart = this.carts.get(storeId)
      this.carts.delete(storeId)
      cart?.clear()
    }
  }

  /** Whether her account still lacks some of that. */
  get hasUnsavedChanges(): boolean {
    return [...this.carts.values()].some(({ stored }) => stored.isLoading)
  }
}

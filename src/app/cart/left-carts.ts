import { Cart } from '../../models/cart'
import { cartPosts } from '../../models/cart-posts'
import { inOneTab } from '../../models/one-tab'
import type { KeptCarts } from './kept-carts'

/**
 * Gets into a shopper's account what she has left in the carts of other stores, also before she signed
 * in: each is kept on the device until then, and joins the stored one as if she were back there.
 */
export class LeftCarts {
  private readonly carts = new Map<string, Cart>()

  constructor(private readonly kept: KeptCarts) {}

  /** All but the one that she has before her. */
  store(hereId: string) {
    if (!cartPosts().shopperId) return
    for (const storeId of this.kept.stores)
      if (storeId !== hereId && !this.carts.has(storeId))
        void inOneTab(`cart ${storeId}`, () => this.storeAt(storeId), undefined)
  }

  private async storeAt(storeId: string) {
    const cart = new Cart('delivery')
    cart.stored.isAwaited = true
    cart.onChange(() => this.kept.keep(cart))
    this.carts.set(storeId, cart)
    const isWanted = () => this.carts.get(storeId) === cart
    if (await this.kept.fill(storeId, () => isWanted() && cart)) await cart.loadFromRemote(storeId)
    else cart.clear()
  }

  /** She is back there, or somebody else shops here: then at none of them. */
  stop(storeIds: Iterable<string> = this.carts.keys()) {
    for (const storeId of storeIds) {
      this.carts.get(storeId)?.clear()
      this.carts.delete(storeId)
    }
  }

  /** Whether her account still lacks some of that. */
  get isMissing(): boolean {
    return [...this.carts.values()].some(({ stored }) => stored.isAwaited)
  }
}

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

  /** Settles also when it is stopped: another tab, or this one, may go on with it. */
  private storeAt(storeId: string): Promise<void> {
    const cart = new Cart('delivery')
    const isWanted = () => this.carts.get(storeId) === cart
    cart.stored.isAwaited = true
    this.carts.set(storeId, cart)
    return new Promise(end => {
      cart.onChange(() => (isWanted() ? void this.kept.keep(cart) : end()))
      const load = async () => {
        const isKept = await this.kept.fill(storeId, () => isWanted() && cart)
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
  get isMissing(): boolean {
    return [...this.carts.values()].some(({ stored }) => stored.isAwaited)
  }
}

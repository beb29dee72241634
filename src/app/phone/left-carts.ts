import type { CartContent } from '../../bridge/cart-calls'
import { Cart } from '../../models/cart'

/** Pauses before a store is tried again, from the first to the longest. */
const PAUSES = { first: 2_000, last: 60_000 }

interface Left {
  cart: Cart
  /** Who has them in her account, or is to; nobody, before somebody has signed in. */
  whose?: string
  isStored?: boolean
  /** They were put in before she had signed in, and stay on the phone when she signs out. */
  isVisitors: boolean
}

/** What has been left at other stores of the app, and may be known to this phone alone. */
export class LeftCarts {
  private readonly carts = new Map<string, Left>()
  /** Settles once the account has them. */
  stored: Promise<unknown> = Promise.resolve()

  leave(
    { merchant_id: storeId, products = [] }: CartContent,
    whose: Pick<Left, 'whose' | 'isVisitors'>,
  ) {
    if (!storeId || !products.length) return
    const cart = new Cart('delivery')
    for (const line of products) cart.addProduct(line, Number(line.quantity), true)
    this.carts.set(storeId, { cart, ...whose })
  }

  /** Puts them beside what her account has at these stores. Those of somebody else are not for her. */
  storeFor(whose: string) {
    for (const [storeId, left] of this.carts)
      if (left.whose && left.whose !== whose) this.take(storeId)
      else left.whose = whose
    this.stored = Promise.all([...this.carts].map(([id, left]) => this.store(id, left)))
  }

  private async store(storeId: string, left: Left) {
    const isWaiting = () => this.carts.get(storeId) === left && !left.isStored
    for (let pause = PAUSES.first; isWaiting(); pause = Math.min(2 * pause, PAUSES.last)) {
      if ((await left.cart.loadFromRemote(storeId)) !== false) left.isStored = isWaiting()
      else await new Promise(resolve => setTimeout(resolve, pause))
    }
  }

  /** For the app's cart, once she is back there. */
  take(storeId: string, by?: string): { content: CartContent; whose?: string } | undefined {
    const left = this.carts.get(storeId)
    if (!left) return
    this.carts.delete(storeId)
    const products = left.cart.getProductsList()
    left.cart.clear() // Whatever is on its way would be stored beside what she changes from now on.
    // Her account knows by now what has become of them.
    if (left.isStored && left.whose === by) return
    return { content: { products, merchant_id: storeId }, whose: left.whose }
  }

  signedOut() {
    for (const [storeId, { isVisitors }] of this.carts) if (!isVisitors) this.take(storeId)
  }
}

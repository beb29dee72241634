import { keepsCookies } from '../../bridge/page/own-cookies'
import { storage } from '../../common/storage-service'
import type { Cart } from '../../models/cart'
import type { CartItem } from '../../models/cart-item'
import { cartPosts, type Units } from '../../models/cart-posts'
import { latest } from '../../tools/latest'
import { unheard } from '../../tools/unheard'
import { within } from '../../tools/within'

const HOUR = 60 * 60_000
/** A page around us that keeps nothing may not say so. */
const ANSWERED_WITHIN = 5_000

interface Kept {
  lines: CartItem[]
  /** What the backend may have had by then. */
  known: Units[]
  until: number
}

const keyOf = (storeId: string) => `pellmora-cart ${storeId}`

/**
 * What the next page would not find at the backend: changes that have not arrived there, and a guest's
 * whole cart where her browser keeps our cookies from the page, by which she is known again.
 */
export class KeptCarts {
  /** The stores of which this page knows that something is kept. */
  private readonly stores = new Set<string>()
  /** The store whose cart has in it what an earlier page has kept. */
  private storeId = ''
  private readonly reads = latest()

  constructor() {
    // What a guest has left elsewhere waits for her, stored or not.
    cartPosts().onStored = id => id === this.storeId && keepsCookies() && this.drop(id)
  }

  follow(cart: Cart, isLeft = false) {
    const { merchantId: storeId } = cart
    // She may sign in before she comes back, and her account knows nothing of it.
    const isGuests = isLeft && !cartPosts().shopperId && !cart.isCartEmpty()
    const isNew = cart.stored.isAwaited || cartPosts().isMissing(storeId)
    if (!storeId || !(isNew || isGuests || !keepsCookies())) return
    const kept: Kept = {
      lines: cart.getProductsList(),
      known: cart.stored.known,
      // Later on she may have bought them on another device.
      until: Date.now() + (keepsCookies() ? HOUR : 24 * HOUR),
    }
    this.stores.add(storeId)
    this.storeId = storeId
    unheard(storage().store(keyOf(storeId), JSON.stringify(kept)))
  }

  /** The cart is another store's from now on. */
  leave(cart: Cart) {
    this.follow(cart, true)
    this.isBack('')
  }

  /** The cart has in it already what an earlier page has kept. */
  isBack(storeId: string) {
    this.storeId = storeId
    this.reads()
  }

  /** Goes on where an earlier page has stopped. Gives the lines that came back. */
  async bringBack(storeId: string, cart: () => Cart): Promise<CartItem[]> {
    if (this.storeId === storeId) return []
    this.storeId = storeId
    const isLatest = this.reads()
    const text = await within(ANSWERED_WITHIN, storage().fetch(keyOf(storeId)))
    if (!text || !isLatest()) return []
    this.stores.add(storeId)
    const { lines, known, until } = read(text)
    if (!(Date.now() < until)) return []
    const now = cart()
    now.stored.suppose(...known)
    for (const line of lines)
      now.addProduct(line, line.quantity + (now.getProduct(line)?.quantity ?? 0), true)
    if (lines.length) now.notifyChange()
    return lines
  }

  /** What has been bought there does not come back, also when she has gone on to another store. */
  ordered(storeId: string) {
    this.stores.add(storeId)
    this.drop(storeId)
  }

  /** For the next shopper. */
  forget() {
    for (const storeId of this.stores) this.drop(storeId)
  }

  private drop(storeId: string) {
    if (this.stores.delete(storeId)) unheard(storage().remove(keyOf(storeId)))
  }
}

/** Another build, or the merchant's own page, may have left something else there. */
function read(text: string): Kept {
  try {
    const { lines = [], known = [], until = 0 }: Partial<Kept> = Object(JSON.parse(text))
    return { lines, known, until }
  } catch {
    return { lines: [], known: [], until: 0 }
  }
}

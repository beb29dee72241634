import { keepsCookies } from '../../bridge/page/own-cookies'
import { storage } from '../../common/storage-service'
import type { Cart } from '../../models/cart'
import { type CartItem, together } from '../../models/cart-item'
import { cartPosts } from '../../models/cart-posts'
import { unheard } from '../../tools/unheard'
import { within } from '../../tools/within'

const HOUR = 60 * 60_000
/** A page around us that keeps nothing may not say so. */
const ANSWERED_WITHIN = 5_000

interface Kept {
  lines: CartItem[]
  until: number
}

const keyOf = (storeId: string) => `pellmora-cart ${storeId}`

/**
 * What the next page would not find at the backend: changes that have not arrived there, and a guest's
 * whole cart where her browser keeps our cookies from the page, by which she is known again.
 */
export class KeptCarts {
  /** Where the lines in the cart are from. */
  private storeId = ''
  private earlier?: { storeId: string; lines: CartItem[] }
  /** The stores of which this page knows that something is kept. */
  private readonly stores = new Set<string>()

  constructor() {
    cartPosts.onStored(storeId => keepsCookies() && this.drop(storeId))
  }

  follow(cart: Cart, isNew = cart.isUnstored || cartPosts.isMissing(cart.merchantId)) {
    const storeId = cart.merchantId || this.storeId
    this.storeId = cart.merchantId
    const own = cart.getProductsList()
    if (!own.length) {
      this.earlier = undefined
      this.drop(storeId)
    } else if (isNew || !keepsCookies()) {
      // Later on she may have bought them on another device.
      const until = Date.now() + (keepsCookies() ? HOUR : 24 * HOUR)
      const kept: Kept = { lines: together(own, this.earlier?.lines ?? []), until }
      this.stores.add(storeId)
      unheard(storage().store(keyOf(storeId), JSON.stringify(kept)))
    }
  }

  /** The cart is another store's from now on; what was in it is still at its own. */
  leave() {
    this.storeId = ''
    this.earlier = undefined
  }

  /** What an earlier page has kept of a store's cart. */
  async at(storeId: string): Promise<CartItem[]> {
    if (this.earlier?.storeId !== storeId)
      this.earlier = { storeId, lines: await this.read(storeId) }
    return this.earlier.lines
  }

  /** All of that is in the cart now. */
  arrived() {
    this.earlier = undefined
  }

  private async read(storeId: string): Promise<CartItem[]> {
    const text = await within(ANSWERED_WITHIN, storage().fetch(keyOf(storeId)))
    if (!text) return []
    this.stores.add(storeId)
    try {
      const { lines = [], until = 0 }: Partial<Kept> = Object(JSON.parse(text))
      return Date.now() < until ? lines : []
    } catch {
      return [] // Another build, or the merchant's own page, has left something else there.
    }
  }

  /** What has been bought there does not come back, also when she has gone on to another store. */
  ordered(storeId: string) {
    if (this.earlier?.storeId === storeId) this.earlier = undefined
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

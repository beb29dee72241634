import { keepsCookies } from '../../bridge/page/own-cookies'
import type { CartSyncItem } from '../../client/records/cart'
import { storage } from '../../common/storage-service'
import type { Cart } from '../../models/cart'
import type { CartItem } from '../../models/cart-item'
import { type CartQuantities, cartPosts } from '../../models/cart-posts'
import { inBackground } from '../../tools/in-background'
import { latestOnly } from '../../tools/latest-only'
import { ownStorage } from '../../tools/own-storage'
import { withTimeout } from '../../tools/with-timeout'
import { type FormerShopper, limitFormerQuantities, linesWithoutFormer } from './former-shopper'

const HOUR = 60 * 60_000
const DAY = 24 * HOUR
/** A page around us that keeps nothing may not say so. */
const ANSWERED_WITHIN = 5_000

interface Kept {
  lines: CartItem[]
  /** What the backend may have had by then. */
  known: CartQuantities[]
  /** Some may be somebody else's. */
  former?: FormerShopper
  until: number
}

/** Storage key of all stores at which there was a cart since the last sign-out. */
const STORES = 'pellmora-carts'

/** By store, a line that a guest has had in the cart; false, where the shopper was always signed in. */
type Stores = Record<string, CartSyncItem | false>

const keyOf = (storeId: string) => `pellmora-cart ${storeId}`

/**
 * What the next page would not find at the backend: changes that have not arrived there, and a guest's
 * whole cart where her browser keeps our cookies from the page, by which she is known again.
 */
export class DeviceCarts {
  /** The store whose cart has in it what an earlier page has kept. */
  private storeId = ''
  private readonly reads = latestOnly()
  /** As long as a guest has the cart. */
  former?: FormerShopper
  /** By store, what is kept there as far as this page has it in its own cart: another tab may have more. */
  private readonly taken = new Map<string, string>()

  constructor() {
    // A guest may sign in before she comes back, and her account knows nothing of what she has put in.
    cartPosts().onStored = id => {
      if (cartPosts().shopperId && keepsCookies()) inBackground(this.dropTaken(id))
    }
  }

  updateFrom(cart: Cart, isLeft = false) {
    if (this.former) limitFormerQuantities(this.former, id => cart.products.get(id)?.quantity ?? 0)
    if (this.keepIfNeeded(cart, isLeft)) this.storeId = cart.merchantId
  }

  /** Answers whether it has to be kept. */
  keepIfNeeded(cart: Cart, isLeft = false): boolean {
    const { merchantId: storeId } = cart
    const isGuest = !cartPosts().shopperId
    const isGuests = isLeft && isGuest && !cart.isCartEmpty()
    const isChanged = cart.stored.isChanged || this.former
    const isNew = isChanged && (cart.stored.isLoading || cartPosts().hasUnsavedChanges(storeId))
    if (!storeId || !(isNew || isGuests || !keepsCookies())) return false
    const kept: Kept = {
      lines: cart.getProductsList(),
      known: cart.stored.possibleContents,
      former: isGuest ? this.former : undefined,
      // Later on she may have bought them on another device, which guests can't.
      until: Date.now() + (isGuest || !keepsCookies() ? DAY : HOUR),
    }
    const text = JSON.stringify(kept)
    this.taken.set(storeId, text)
    const stores = ownStorage.fetchRecord<Stores>(STORES)
    const [line = stores[storeId] ?? false] = isGuest ? cart.getCartItems() : []
    ownStorage.store(STORES, JSON.stringify({ ...stores, [storeId]: line }))
    inBackground(storage().store(keyOf(storeId), text))
    return true
  }

  /** The cart is another store's from now on. */
  leaveStore(cart: Cart) {
    this.updateFrom(cart, true)
    this.former = undefined
    this.markRestored('')
  }

  /** The cart has the lines of earlier pages already: `restoreOnce` adds them no second time. */
  markRestored(storeId: string) {
    this.storeId = storeId
    this.reads()
  }

  /** Goes on where an earlier page has stopped. Gives the lines that came back. */
  async restoreOnce(storeId: string, cart: () => Cart): Promise<CartItem[]> {
    if (this.storeId === storeId) return []
    this.storeId = storeId
    const isLatest = this.reads()
    return (await this.restoreInto(storeId, () => isLatest() && cart())) ?? []
  }

  /** Puts into a cart what is kept; gives the lines, or nothing when there is nothing. */
  async restoreInto(storeId: string, cart: () => Cart | false): Promise<CartItem[] | undefined> {
    const text = await withTimeout(ANSWERED_WITHIN, storage().fetch(keyOf(storeId)))
    const now = cart()
    if (!text || !now) return
    this.taken.set(storeId, text)
    const { lines: all, known, until, former } = read(text)
    const { stored } = now
    const { shopperId } = cartPosts()
    if (!(Date.now() < until)) return
    const lines = shopperId ? linesWithoutFormer(shopperId, all, former) : all
    // What was known is of another one's cart.
    if (lines === all) stored.addPossibleContents(...known)
    stored.isChanged = true
    for (const line of lines)
      now.addProduct(line, line.quantity + (now.getProduct(line)?.quantity ?? 0), true)
    if (!shopperId) this.former = former
    now.notifyChange()
    return lines
  }

  /** For the next shopper. */
  removeAll() {
    for (const storeId of this.storeIds) this.remove(storeId)
  }

  private async dropTaken(storeId: string) {
    const taken = this.taken.get(storeId)
    if (taken && taken === (await storage().fetch(keyOf(storeId)))) this.remove(storeId)
  }

  /** What has been bought there does not come back, also when she has gone on to another store. */
  remove(storeId: string) {
    this.taken.delete(storeId)
    inBackground(storage().remove(keyOf(storeId)))
  }

  get storeIds(): string[] {
    return Object.keys(ownStorage.fetchRecord(STORES))
  }

  /** By store, a line of each guest cart that the backend may still have. They are forgotten here. */
  takeGuestLines(): Record<string, CartSyncItem> {
    const stores = Object.entries(ownStorage.fetchRecord<Stores>(STORES))
    ownStorage.store(STORES, '{}')
    return Object.fromEntries(stores.flatMap(([id, line]) => (line ? [[id, line]] : [])))
  }
}

/** Another build, or the merchant's own page, may have left something else there. */
function read(text: string): Kept {
  try {
    const { lines = [], known = [], until = 0, former }: Partial<Kept> = Object(JSON.parse(text))
    return { lines, known, until, former }
  } catch {
    return { lines: [], known: [], until: 0 }
  }
}

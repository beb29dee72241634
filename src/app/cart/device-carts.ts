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
/** Timeout in ms: a merchant's page without storage may never answer. */
const STORAGE_TIMEOUT = 5_000

/** What the device keeps of a store's cart, as JSON. */
interface KeptCart {
  lines: CartItem[]
  /** Every content that the backend's cart may have had then. */
  known: CartQuantities[]
  /** Who signed out, and which of these bottles are hers. */
  former?: FormerShopper
  /** When these lines expire, in ms since 1970. */
  until: number
}

/** Storage key: the stores whose carts this device has kept since the last sign-out. */
const STORES_KEY = 'pellmora-carts'

/** By store id, one line of the guest's cart there; false if the shopper was always signed in. */
type Stores = Record<string, CartSyncItem | false>

const keyOf = (storeId: string) => `pellmora-cart ${storeId}`

/**
 * Keeps on the device what the next page would not get from the backend:
 * - a cart with changes that the backend may not have yet
 * - a guest's cart at a store that she leaves: she may sign in before she comes back, and her account
 *   knows nothing of that cart
 * - every cart, if the browser blocks our cookies: the backend does not recognise the shopper then
 */
export class DeviceCarts {
  /** The store whose kept lines are in this page's cart. */
  private restoredId = ''
  private readonly supersedeRestores = latestOnly()
  /** Who signed out, and which bottles in the cart are hers; only until somebody signs in. */
  former?: FormerShopper
  /** By store id, the kept text as this page last read or wrote it. Another tab may have replaced it. */
  private readonly texts = new Map<string, string>()

  constructor() {
    // Once a cart is in the shopper's account, the device needn't keep it.
    cartPosts().onStored = id => {
      if (cartPosts().shopperId && keepsCookies()) inBackground(this.removeIfKnown(id))
    }
  }

  updateFrom(cart: Cart, isLeaving = false) {
    if (this.former) limitFormerQuantities(this.former, id => cart.products.get(id)?.quantity ?? 0)
    if (this.keepIfNeeded(cart, isLeaving)) this.restoredId = cart.merchantId
  }

  /** Answers whether the cart is kept now. */
  keepIfNeeded(cart: Cart, isLeaving = false): boolean {
    const { merchantId: storeId } = cart
    const isGuest = !cartPosts().shopperId
    const isLeftByGuest = isLeaving && isGuest && !cart.isCartEmpty()
    const isChanged = cart.stored.isChanged || this.former
    const isUnsaved = isChanged && (cart.stored.isLoading || cartPosts().hasUnsavedChanges(storeId))
    if (!storeId || !(isUnsaved || isLeftByGuest || !keepsCookies())) return false
    const kept: KeptCart = {
      lines: cart.getProductsList(),
      known: cart.stored.possibleContents,
      former: isGuest ? this.former : undefined,
      // A signed-in shopper may buy the same bottles on another device: her cart expires sooner.
      until: Date.now() + (isGuest || !keepsCookies() ? DAY : HOUR),
    }
    const text = JSON.stringify(kept)
    this.texts.set(storeId, text)
    const stores = ownStorage.fetchRecord<Stores>(STORES_KEY)
    const [line = stores[storeId] ?? false] = isGuest ? cart.getCartItems() : []
    ownStorage.store(STORES_KEY, JSON.stringify({ ...stores, [storeId]: line }))
    inBackground(storage().store(keyOf(storeId), text))
    return true
  }

  /** To be called before the cart is cleared for another store. */
  leaveStore(cart: Cart) {
    this.updateFrom(cart, true)
    this.former = undefined
    this.markRestored('')
  }

  /** This page's cart has the kept lines of this store already: `restoreOnce` won't add them again. */
  markRestored(storeId: string) {
    this.restoredId = storeId
    this.supersedeRestores()
  }

  /** Adds what an earlier page kept of this store's cart, and answers the added lines. */
  async restoreOnce(storeId: string, cart: () => Cart): Promise<CartItem[]> {
    if (this.restoredId === storeId) return []
    this.restoredId = storeId
    const isLatest = this.supersedeRestores()
    return (await this.restoreInto(storeId, () => isLatest() && cart())) ?? []
  }

  /** Adds the kept lines of a store to a cart, and answers them; nothing if no cart is kept. */
  async restoreInto(storeId: string, cart: () => Cart | false): Promise<CartItem[] | undefined> {
    const text = await withTimeout(STORAGE_TIMEOUT, storage().fetch(keyOf(storeId)))
    const target = cart()
    if (!text || !target) return
    this.texts.set(storeId, text)
    const { lines: all, known, until, former } = parseKeptCart(text)
    const { stored } = target
    const { shopperId } = cartPosts()
    if (!(Date.now() < until)) return
    const lines = shopperId ? linesWithoutFormer(shopperId, all, former) : all
    // If another shopper left some of the lines, `known` is about her stored cart, not about this one.
    if (lines === all) stored.addPossibleContents(...known)
    stored.isChanged = true
    for (const line of lines)
      target.addProduct(line, line.quantity + (target.getProduct(line)?.quantity ?? 0), true)
    if (!shopperId) this.former = former
    target.notifyChange()
    return lines
  }

  /** The next shopper must not find these carts. */
  removeAll() {
    for (const storeId of this.storeIds) this.remove(storeId)
  }

  /** Another tab may have kept a newer cart, which is not saved yet: that one stays. */
  private async removeIfKnown(storeId: string) {
    const known = this.texts.get(storeId)
    if (known && known === (await storage().fetch(keyOf(storeId)))) this.remove(storeId)
  }

  /** Also called for the store of each order: bought bottles must not return to the cart. */
  remove(storeId: string) {
    this.texts.delete(storeId)
    inBackground(storage().remove(keyOf(storeId)))
  }

  get storeIds(): string[] {
    return Object.keys(ownStorage.fetchRecord(STORES_KEY))
  }

  /**
   * Answers, by store id, one line of each guest's cart that the backend may still have: a request that
   * empties a cart has to name a product. Clears the list of stores on this device.
   */
  takeGuestLines(): Record<string, CartSyncItem> {
    const stores = Object.entries(ownStorage.fetchRecord<Stores>(STORES_KEY))
    ownStorage.store(STORES_KEY, '{}')
    return Object.fromEntries(stores.flatMap(([id, line]) => (line ? [[id, line]] : [])))
  }
}

/** The text may be of another build or of the merchant's page, and no kept cart at all. */
function parseKeptCart(text: string): KeptCart {
  try {
    const {
      lines = [],
      known = [],
      until = 0,
      former,
    }: Partial<KeptCart> = Object(JSON.parse(text))
    return { lines, known, until, former }
  } catch {
    return { lines: [], known: [], until: 0 }
  }
}

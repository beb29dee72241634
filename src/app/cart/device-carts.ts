import { canStoreCookies } from '../../bridge/page/own-cookies'
import type { CartSyncItem } from '../../client/records/cart'
import { storage } from '../../common/storage-service'
import type { Cart } from '../../models/cart'
import type { CartItem } from '../../models/cart-item'
import { type CartQuantities, cartSender } from '../../models/cart-sender'
import { browserStorage } from '../../tools/browser-storage'
import { inBackground } from '../../tools/in-background'
import { LatestOnly } from '../../tools/latest-only'
import { waitAtMost } from '../../tools/wait-at-most'
import { limitUnitsToCart, linesForNextShopper, type SignedOutShopper } from './signed-out-shopper'

const HOUR_MS = 60 * 60_000
const DAY_MS = 24 * HOUR_MS
/**
 * On a merchant's site, our frame asks the merchant's page to read its storage. If the browser blocks that
 * storage, the page may never answer.
 */
const STORAGE_TIMEOUT_MS = 5_000

/**
 * The browser's copy of a store's cart, stored as JSON. Older and newer versions of our pages read it, so the
 * fields must not be renamed.
 */
interface CartCopy {
  lines: CartItem[]
  /**
   * What the backend's copy of the cart may have contained when this copy was made. There can be several
   * possible contents: nobody knows whether a request without an answer has arrived.
   */
  known: CartQuantities[]
  /** The shopper who has signed out, but whose bottles are still in the cart. */
  former?: SignedOutShopper
  /** When this copy expires, in ms since 1970. */
  until: number
}

const LINES_STORAGE_KEY = 'pellmora-carts'

/**
 * By store id: one line of the cart that a guest has filled in this browser, or false for a signed-in shopper's cart.
 * A sign-out from the phone app empties these guests' carts at the backend. The request has to name a product, which
 * comes from this line.
 */
type LineByStore = Record<string, CartSyncItem | false>

const storageKeyOf = (storeId: string) => `pellmora-cart ${storeId}`

/**
 * Keeps copies of carts in the browser, if the next page would not get them from the backend:
 * - a cart with changes that the backend may not have yet
 * - a guest's cart at another store: a sign-in brings only the current store's cart into the account
 * - every cart, if the browser blocks our cookies: the backend then doesn't recognise the shopper
 */
export class DeviceCarts {
  /** The id of the store whose cart was already restored from the browser's copy. */
  private restoredStoreId = ''
  private readonly latestRestore = new LatestOnly()
  /** The shopper who has signed out, but whose bottles are still in the cart. */
  signedOutShopper?: SignedOutShopper
  /**
   * For each store id, the JSON of the cart's copy that this page has last read or written. Another tab may
   * have stored a newer copy since then.
   */
  private readonly copyJsonByStore = new Map<string, string>()

  constructor() {
    // Removes the copy of a cart once that cart is in the shopper's account.
    cartSender().onStored = id => {
      if (cartSender().shopperId && canStoreCookies()) inBackground(this.removeUnlessReplaced(id))
    }
  }

  /** To be called after each change of the cart: keeps a copy of the cart as it is now, if one is needed. */
  updateCopy(cart: Cart, isLeaving = false) {
    if (this.signedOutShopper)
      limitUnitsToCart(this.signedOutShopper, id => cart.products.get(id)?.quantity ?? 0)
    if (this.keepCopyIfNeeded(cart, isLeaving)) this.restoredStoreId = cart.merchantId
  }

  /**
   * Keeps a copy if the next page would not get this cart from the backend. Returns whether it has kept one.
   */
  keepCopyIfNeeded(cart: Cart, isLeaving = false): boolean {
    const { merchantId: storeId } = cart
    const isGuest = !cartSender().shopperId
    const isLeftByGuest = isLeaving && isGuest && !cart.isCartEmpty()
    const isChanged = cart.storedCartSync.hasUnsavedChange || this.signedOutShopper
    const isUnsaved =
      isChanged && (cart.storedCartSync.isLoading || cartSender().hasUnsavedChanges(storeId))
    if (!storeId || !(isUnsaved || isLeftByGuest || !canStoreCookies())) return false
    const copy: CartCopy = {
      lines: cart.getProductsList(),
      known: cart.storedCartSync.possibleStoredContents,
      former: isGuest ? this.signedOutShopper : undefined,
      // The copy of a signed-in shopper's cart expires sooner: they may buy the same bottles on another
      // device.
      until: Date.now() + (isGuest || !canStoreCookies() ? DAY_MS : HOUR_MS),
    }
    const json = JSON.stringify(copy)
    this.copyJsonByStore.set(storeId, json)
    const stores = browserStorage.fetchRecord<LineByStore>(LINES_STORAGE_KEY)
    const [line = stores[storeId] ?? false] = isGuest ? cart.getCartItems() : []
    browserStorage.store(LINES_STORAGE_KEY, JSON.stringify({ ...stores, [storeId]: line }))
    inBackground(storage().store(storageKeyOf(storeId), json))
    return true
  }

  /**
   * To be called before the cart is cleared for another store. The copy brings it back when the shopper
   * returns.
   */
  leaveStore(cart: Cart) {
    this.updateCopy(cart, true)
    this.signedOutShopper = undefined
    this.markRestored('')
  }

  /**
   * Notes that the cart on this page already has all lines of the browser's copy, so that no line is added
   * twice.
   */
  markRestored(storeId: string) {
    this.restoredStoreId = storeId
    this.latestRestore.ignorePending()
  }

  /**
   * Adds the lines of the browser's copy to the cart on this page, but only the first time. Returns the added
   * lines.
   */
  async restoreOnce(storeId: string, cart: () => Cart): Promise<CartItem[]> {
    if (this.restoredStoreId === storeId) return []
    this.restoredStoreId = storeId
    const isLatest = this.latestRestore.start()
    return (await this.addCopyToCart(storeId, () => isLatest() && cart())) ?? []
  }

  /**
   * To be called when the browser shows this page again as the shopper left it. If other pages have changed the
   * cart since then, the cart starts again from their copy, as on a new page. If they have left no copy, the
   * backend has the newest cart. Returns the lines of the copy.
   */
  async catchUp(storeId: string, cart: () => Cart): Promise<CartItem[]> {
    this.markRestored(storeId)
    const isLatest = this.latestRestore.start()
    const ownJson = this.copyJsonByStore.get(storeId)
    const leftItems = cart().getCartItems()
    const copy = await this.fetchCopy(storeId)
    if (!isLatest() || (copy && copy.json === ownJson)) return []
    const target = cart()
    const { storedCartSync } = target
    // A page removes the copy when the bottles are in the shopper's account, or ordered.
    if (!copy) storedCartSync.rememberStoredContent(leftItems, copy === null)
    // Then a later page has already taken a signed-out shopper's bottles out of the cart, too.
    if (copy === null) this.signedOutShopper = undefined
    if (!copy) return []
    storedCartSync.rememberStoredContent(copy.known[0] ?? [])
    // Bottles that the shopper has added after coming back stay in the cart.
    for (const { option_id, quantity } of leftItems) {
      const line = target.products.get(option_id)
      if (line && line.quantity > quantity) line.quantity -= quantity
      else target.products.delete(option_id)
    }
    return this.addLines(copy, target)
  }

  /**
   * Adds the lines of the browser's copy of a store's cart to `cart`, and returns them. Returns undefined if
   * there is no copy, or only an expired one.
   */
  async addCopyToCart(storeId: string, cart: () => Cart | false): Promise<CartItem[] | undefined> {
    const copy = await this.fetchCopy(storeId)
    const target = cart()
    if (copy && target) return this.addLines(copy, target)
  }

  /** Returns null if there is no copy, and undefined if it has expired or can't be read. */
  private async fetchCopy(storeId: string) {
    const json = await waitAtMost(STORAGE_TIMEOUT_MS, storage().fetch(storageKeyOf(storeId)))
    const copy = json && parseCartCopy(json)
    if (copy && Date.now() < copy.until) return { ...copy, storeId, json }
    return json === null ? null : undefined
  }

  private addLines(
    { storeId, json, lines: allLines, known, former }: CartCopy & { storeId: string; json: string },
    target: Cart,
  ): CartItem[] {
    this.copyJsonByStore.set(storeId, json)
    const { storedCartSync } = target
    const { shopperId } = cartSender()
    const lines = shopperId ? linesForNextShopper(shopperId, allLines, former) : allLines
    // If the copy has bottles of another shopper, `known` may describe that shopper's cart at the backend. So
    // it is ignored.
    if (lines === allLines) storedCartSync.addPossibleStoredContents(...known)
    storedCartSync.hasUnsavedChange = true
    for (const line of lines)
      target.addProduct(line, line.quantity + (target.getProduct(line)?.quantity ?? 0), true)
    if (!shopperId) this.signedOutShopper = former
    target.notifyChange()
    return lines
  }

  /** Removes all copies, which the next shopper must not get. */
  removeAll() {
    for (const storeId of this.storeIds) this.remove(storeId)
  }

  /**
   * Removes the copy of a cart that the backend has now. If another tab has stored a newer copy, that copy
   * stays: the backend may not have its changes yet.
   */
  private async removeUnlessReplaced(storeId: string) {
    const ownJson = this.copyJsonByStore.get(storeId)
    if (ownJson && ownJson === (await storage().fetch(storageKeyOf(storeId)))) this.remove(storeId)
  }

  /** Removes the copy of a store's cart. After an order, the copy would bring the ordered bottles back. */
  remove(storeId: string) {
    this.copyJsonByStore.delete(storeId)
    inBackground(storage().remove(storageKeyOf(storeId)))
  }

  get storeIds(): string[] {
    return Object.keys(browserStorage.fetchRecord(LINES_STORAGE_KEY))
  }

  /** Returns one line of each cart that a guest has filled, by store id, and forgets these lines. */
  takeOneLinePerCart(): Record<string, CartSyncItem> {
    const stores = Object.entries(browserStorage.fetchRecord<LineByStore>(LINES_STORAGE_KEY))
    browserStorage.store(LINES_STORAGE_KEY, '{}')
    // Older versions of our pages stored `true` instead of a line. These entries are left out, because they
    // name no product.
    return Object.fromEntries(
      stores.flatMap(([id, line]) => (typeof line === 'object' ? [[id, line]] : [])),
    )
  }
}

/**
 * The text may come from another version of our pages or from a merchant's script. So it may lack fields, or
 * not be JSON at all.
 */
function parseCartCopy(text: string): CartCopy {
  try {
    const {
      lines = [],
      known = [],
      until = 0,
      former,
    }: Partial<CartCopy> = Object(JSON.parse(text))
    return { lines, known, until, former }
  } catch {
    return { lines: [], known: [], until: 0 }
  }
}

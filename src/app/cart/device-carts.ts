import { canStoreCookies } from '../../bridge/page/own-cookies'
import { storage } from '../../common/storage-service'
import type { Cart } from '../../models/cart'
import type { CartItem } from '../../models/cart-item'
import { type CartQuantities, cartSender, commonItems } from '../../models/cart-sender'
import { recognizedShopperId } from '../../models/recognized-shopper'
import { isSignInUnresolved } from '../../models/sign-in-lock'
import { browserStorage } from '../../tools/browser-storage'
import { inBackground } from '../../tools/in-background'
import { LatestOnly } from '../../tools/latest-only'
import { waitAtMost } from '../../tools/wait-at-most'
import {
  limitUnitsToCart,
  linesForNextShopper,
  linesWithout,
  type SignedOutShopper,
} from './signed-out-shopper'

const NOTHING_RESTORED: Promise<CartItem[]> = Promise.resolve([])
const HOUR_MS = 60 * 60_000
const DAY_MS = 24 * HOUR_MS
const MONTH_MS = 30 * DAY_MS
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
   * The id of the shopper in whose account this cart belongs, or '' for a guest. Missing if the page didn't know that
   * yet, and in copies of older versions.
   */
  whose?: string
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

interface StoredCopy extends CartCopy {
  storeId: string
  json: string
}

/**
 * The storage key of a record that says for each store whether this browser's last cart there was a guest's or a
 * signed-in shopper's.
 */
const CART_OWNERS_STORAGE_KEY = 'pellmora-carts'

/** The cart that a tab has sent to the backend. */
interface SentCart {
  /** The id of the shopper in whose account this cart is. */
  whose: string
  items: CartQuantities
}

/** By store id. Older versions of our pages have stored other values, which count as unknown. */
type CartOwnerByStore = Record<string, 'guest' | 'shopper' | undefined>

const storageKeyOf = (storeId: string) => `pellmora-cart ${storeId}`

/**
 * The storage key of the cart that a tab has sent to a shopper's account since the browser's copy was made. It tells a
 * new page which bottles of the copy may be in the account already.
 */
const sentCartKeyOf = (storeId: string) => `pellmora-sent-cart ${storeId}`

/**
 * Keeps copies of carts in the browser:
 * - all carts of guests. The backend may keep these, too, but its copy doesn't count: it may be out of date, and
 *   nobody knows whose it is.
 * - a signed-in shopper's cart as long as the backend may not have its last changes
 * - every cart, if the browser blocks our cookies: the backend then doesn't recognise the shopper
 */
export class DeviceCarts {
  /** The id of the store whose cart was already restored from the browser's copy. */
  private restoredStoreId = ''
  private readonly latestRestore = new LatestOnly()
  private restoring: Promise<CartItem[]> = NOTHING_RESTORED
  private _signedOutShopper?: SignedOutShopper
  /**
   * For each store id, the JSON of the cart's copy that this page has last read or written. Another tab may
   * have stored a newer copy since then.
   */
  private readonly copyJsonByStore = new Map<string, string>()

  constructor() {
    this.signedOutShopper = undefined
    cartSender().hasGuestCart = id => this.cartOwners[id] === 'guest'
    // Removes the copy of a cart once that cart is in the shopper's account.
    cartSender().onStored = id => {
      if (cartSender().shopperId && canStoreCookies()) inBackground(this.removeUnlessReplaced(id))
    }
  }

  /** The shopper who has signed out, but whose bottles are still in the cart. */
  get signedOutShopper() {
    return this._signedOutShopper
  }

  set signedOutShopper(shopper) {
    this._signedOutShopper = shopper
    cartSender().signedOutUnits = shopper?.units ?? []
  }

  /** Called when the browser has stored a guest's changed cart. */
  onGuestCartStored: (storeId: string) => void = () => {}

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
    const { merchantId: storeId, storedCartSync } = cart
    const { shopperId, isGuest } = cartSender()
    const { hasUnsavedChange } = storedCartSync
    const isUnsaved =
      hasUnsavedChange && (storedCartSync.isLoading || cartSender().hasUnsavedChanges(storeId))
    // Another tab may have stored a newer copy. So a guest's unchanged cart is only stored if there is no copy yet.
    const isFirstCopy = isLeaving && !cart.isCartEmpty() && !cartSender().hasGuestCart(storeId)
    const isNeeded = isGuest
      ? !storedCartSync.isOfAccount && (hasUnsavedChange || isFirstCopy)
      : isUnsaved || !canStoreCookies()
    if (!storeId || !isNeeded) return false
    const copy: CartCopy = {
      lines: cart.getProductsList(),
      whose: isGuest ? '' : shopperId,
      known: isGuest
        ? [isSignInUnresolved() ? storedCartSync.guestItems : cart.getCartItems()]
        : storedCartSync.possibleStoredContents,
      former: this.signedOutShopper,
      // The copy of a signed-in shopper's cart expires sooner: they may buy the same bottles on another
      // device.
      until: Date.now() + (!shopperId ? MONTH_MS : canStoreCookies() ? HOUR_MS : DAY_MS),
    }
    const json = JSON.stringify(copy)
    this.copyJsonByStore.set(storeId, json)
    browserStorage.store(sentCartKeyOf(storeId), '')
    const stored = storage().store(storageKeyOf(storeId), json)
    inBackground(
      stored.then(() => {
        if (isGuest && !storedCartSync.isLoading) storedCartSync.hasUnsavedChange = false
        if (isGuest || shopperId === cartSender().shopperId) this.saveCartOwner(storeId, isGuest)
      }),
    )
    return true
  }

  /** To be called when this page sends a signed-in shopper's cart to the backend. */
  markSent(storeId: string, items: CartQuantities) {
    const sent = { whose: cartSender().shopperId, items }
    browserStorage.store(sentCartKeyOf(storeId), JSON.stringify(sent))
  }

  /** To be called when a new page learns that its shopper is a guest. Its copies are a guest's from now on. */
  claimCopiesForGuest() {
    for (const storeId of this.copyJsonByStore.keys()) this.saveCartOwner(storeId, true)
  }

  private saveCartOwner(storeId: string, wasGuest: boolean) {
    // The guest may have signed in while the browser stored the cart.
    const isGuest = wasGuest && cartSender().isGuest
    this.saveCartOwners({ ...this.cartOwners, [storeId]: isGuest ? 'guest' : 'shopper' })
    if (isGuest) this.onGuestCartStored(storeId)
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
   * Ends the restoring of the browser's copy, and prevents another one for this store, so that no line is added twice.
   * With '', every copy can be restored again.
   */
  markRestored(storeId: string) {
    this.restoredStoreId = storeId
    this.restoring = NOTHING_RESTORED
    this.latestRestore.ignorePending()
  }

  /** Whether the cart on this page has taken over the browser's copy, or is just doing so. */
  isRestored(storeId: string): boolean {
    return this.restoredStoreId === storeId
  }

  /**
   * Adds the lines of the browser's copy to the cart on this page, but only the first time. Returns the added
   * lines.
   */
  restoreOnce(storeId: string, cart: () => Cart): Promise<CartItem[]> {
    if (this.restoredStoreId !== storeId) {
      this.restoredStoreId = storeId
      const isLatest = this.latestRestore.start()
      const addCopy = this.addCopyToCart(storeId, () => isLatest() && cart())
      this.restoring = addCopy.then(lines => lines ?? [])
    }
    return this.restoring
  }

  /**
   * To be called when other pages may have changed the cart: when the browser shows this page again as the shopper left
   * it, and when somebody has signed in or out. The returned function then starts this page's cart again from their
   * copy, as on a new page. If they have left no copy, the backend has the newest cart. Returns the lines of the copy.
   */
  findNewerCopy(storeId: string, isSignOut = false): (cart: () => Cart) => Promise<CartItem[]> {
    const ownJson = this.copyJsonByStore.get(storeId)
    // The guest has signed in on another page, so the guest's bottles are in an account now.
    const isClaimed = !isSignOut && this.cartOwners[storeId] === 'shopper'
    const found = this.fetchCopy(storeId)
    return cart => {
      this.markRestored(storeId)
      const isLatest = this.latestRestore.start()
      const leftItems = cart().getCartItems()
      this.restoring = found.then(copy => {
        if (!isLatest() || (copy && copy.json === ownJson)) return []
        const target = cart()
        const { isOfAccount } = target.storedCartSync
        // Meanwhile this page may have stored its own cart again, without what the newer copy has.
        const isOverwritten = this.copyJsonByStore.get(storeId) !== ownJson
        if (copy || (isClaimed && !isOfAccount))
          return this.replaceLines(leftItems, target, isOverwritten, copy)
        // There is no copy: the stored cart tells which of these bottles are still in the shopper's cart.
        if (isOfAccount) target.storedCartSync.rememberStoredContent(leftItems)
        return []
      })
      return this.restoring
    }
  }

  private replaceLines(
    leftItems: CartQuantities,
    target: Cart,
    isOverwritten: boolean,
    copy?: StoredCopy | null,
  ): CartItem[] {
    const { storedCartSync } = target
    if (copy?.whose === cartSender().shopperId)
      storedCartSync.rememberStoredContent(copy?.known[0] ?? [])
    else storedCartSync.forgetStoredContent()
    this.signedOutShopper = undefined
    // The shopper may have changed the cart while the copy was read. Whoever took out the last bottle of a line wants
    // none.
    const removed: CartQuantities = []
    for (const { option_id, quantity } of leftItems) {
      const line = target.products.get(option_id)
      if (line && line.quantity > quantity) line.quantity -= quantity
      else {
        removed.push({ option_id, quantity: line ? quantity - line.quantity : Infinity })
        target.products.delete(option_id)
      }
    }
    storedCartSync.hasUnsavedChange =
      isOverwritten || !target.isCartEmpty() || removed.some(({ quantity }) => quantity > 0)
    if (copy)
      return this.addLines({ ...copy, lines: linesWithout(copy.lines, removed) }, target, true)
    target.notifyChange()
    return []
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

  private addLines(copy: StoredCopy, target: Cart, isFromOtherTab = false): CartItem[] {
    this.copyJsonByStore.set(copy.storeId, copy.json)
    const { storedCartSync } = target
    const { shopperId } = cartSender()
    const other = findOtherShopper(copy, shopperId)
    const lines = shopperId ? linesForNextShopper(shopperId, copy.lines, other) : copy.lines
    // What a guest had in the cart when somebody signed in may be in the account already: another tab may have put it
    // there.
    const ownItems = quantitiesOf(lines)
    const guestItems = copy.whose === '' ? commonItems(ownItems, copy.known[0] ?? []) : ownItems
    storedCartSync.itemsBeforeLoad.push(...guestItems)
    const isSameAccount = copy.whose === undefined ? lines === copy.lines : copy.whose === shopperId
    storedCartSync.addPossibleStoredContents(...(isSameAccount ? copy.known : [guestItems]))
    // Another tab may have taken over this copy before this page was opened, and sent its bottles.
    const { whose, items = [] } = browserStorage.fetchRecord<SentCart>(sentCartKeyOf(copy.storeId))
    if (whose && whose === shopperId)
      storedCartSync.addPossibleStoredContents(commonItems(ownItems, items))
    // Several open tabs can take over this copy. None of them may replace it without an own change: another tab may
    // just have stored a newer one.
    storedCartSync.hasUnsavedChange ||= !cartSender().isGuest && !isFromOtherTab
    for (const line of lines)
      target.addProduct(line, line.quantity + (target.getProduct(line)?.quantity ?? 0), true)
    if (!shopperId) this.signedOutShopper = other
    target.notifyChange()
    return lines
  }

  /** To be called when a shopper signs in: the guest's carts belong to the shopper now. */
  claimGuestCarts() {
    if (this.storeIds.length)
      this.saveCartOwners(Object.fromEntries(this.storeIds.map(id => [id, 'shopper'])))
  }

  /**
   * To be called when a shopper signs out. Removes the copies of the shopper's carts, which the next shopper must not
   * get. From now on, a guest's carts are empty, even if the backend still has what a guest had put there before the
   * shopper signed in.
   */
  removeShoppersCarts() {
    // In another tab, a guest may already have filled a cart again.
    const ids = this.storeIds.filter(id => this.cartOwners[id] !== 'guest')
    for (const storeId of ids) this.remove(storeId)
    // After an expired login, the backend has put the shopper's last changes into a guest's cart. So that cart still
    // counts.
    const owner = recognizedShopperId() === undefined ? undefined : 'guest'
    if (ids.length)
      this.saveCartOwners({ ...this.cartOwners, ...Object.fromEntries(ids.map(id => [id, owner])) })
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
    browserStorage.store(sentCartKeyOf(storeId), '')
    inBackground(storage().remove(storageKeyOf(storeId)))
  }

  get storeIds(): string[] {
    return Object.keys(this.cartOwners)
  }

  private get cartOwners(): Partial<CartOwnerByStore> {
    return browserStorage.fetchRecord<CartOwnerByStore>(CART_OWNERS_STORAGE_KEY)
  }

  private saveCartOwners(cartOwners: Partial<CartOwnerByStore>) {
    browserStorage.store(CART_OWNERS_STORAGE_KEY, JSON.stringify(cartOwners))
  }
}

const quantitiesOf = (lines: CartItem[]) =>
  lines.map(({ option: { option_id }, quantity }) => ({ option_id, quantity }))

/**
 * Returns the shopper who has signed out and whose bottles are in the copy, even if no page has noticed the sign-out.
 */
function findOtherShopper({ former, whose, lines }: CartCopy, shopperId?: string) {
  return whose && whose !== shopperId ? { whose, units: quantitiesOf(lines) } : former
}

/**
 * The text may come from another version of our pages or from a merchant's script. So it may lack fields, or
 * not be JSON at all.
 */
function parseCartCopy(text: string): CartCopy {
  const empty: CartCopy = { lines: [], known: [], until: 0 }
  try {
    return { ...empty, ...JSON.parse(text) }
  } catch {
    return empty
  }
}

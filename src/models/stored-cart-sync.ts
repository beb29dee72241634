import { API_ERROR, type ApiResult, succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { RemoteCartItem } from '../client/records/cart'
import type { ProductRecord } from '../client/records/product'
import { LatestOnly } from '../tools/latest-only'
import { sameContent } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import type { Cart } from './cart'
import {
  type CartQuantities,
  cartSender,
  commonItems,
  hasOptionId,
  quantityIn,
  wholeCartUpdate,
} from './cart-sender'
import { recognizedShopperId } from './recognized-shopper'
import { isSignInUnresolved } from './sign-in-lock'

/** In ms: after each failed attempt to load the stored cart the pause doubles, up to the longest. */
const FIRST_PAUSE_MS = 2_000
const LONGEST_PAUSE_MS = 60_000

const GUEST_REFUSALS: number[] = [API_ERROR.authorizationError, API_ERROR.authenticationError]

/** In ms: after this time, a cart that another tab has sent is in that tab's messages and in the browser's copy. */
const LATE_POST_MS = 60_000

/**
 * Merges the stored cart, which is the backend's copy, into the cart on the screen.
 *
 * The shopper may change the cart on the screen before the stored cart has loaded, and change the stored cart
 * on another device. So this remembers what both carts had when they were last the same. These bottles count
 * once, and bottles that were added to either cart since then are added up.
 *
 * Example: both carts had 2 bottles. The shopper adds 1 here, and 2 on another device. The merged cart has 5.
 */
export class StoredCartSync {
  readonly latestLoad = new LatestOnly()
  /** Whether the stored cart is loading. No cart is posted meanwhile: it would replace the stored one. */
  isLoading = false
  /** Whether the shopper has changed the cart in this tab and the backend may not have that change yet. */
  hasUnsavedChange = false
  /**
   * The contents that the stored cart may have now. While a sent cart has no answer there are several: the old
   * content and the sent one.
   */
  private expectedContents: CartQuantities[] = [[]]
  /** What the cart had when the stored cart began to load, and what came from the browser's copy since. */
  itemsBeforeLoad: CartQuantities = []
  /** Whether another tab has sent the cart since this tab has asked for it. */
  private isAnswerOutdated = false
  /** The id of the shopper to whose account `expectedContents` belongs; undefined for a guest. */
  private ownerId?: string

  /**
   * `cart` is the one on the screen. When the shopper changes between pick-up, delivery and shipping, a new
   * `Cart` with the same products replaces it.
   */
  constructor(public cart: Cart) {}

  /**
   * Loads the stored cart and merges it into the cart on the screen. Resolves to the lines whose quantity has
   * changed, or to undefined if the cart was cleared or loaded again meanwhile.
   *
   * The merge waits for `restored`, which settles when the cart on the screen has the changes that an earlier
   * page stored in the browser.
   */
  async load(
    merchantId: string,
    restored?: Promise<unknown>,
  ): Promise<ProductRecord[] | undefined> {
    const isLatest = this.latestLoad.start()
    // The stored cart may already have the bottles on the screen. Without this line, the merge would then count
    // them twice.
    if (!this.isLoading) {
      this.itemsBeforeLoad = this.cart.getCartItems()
      this.addPossibleStoredContents(this.cart.getCartItems())
    }
    this.isLoading = true
    const unconfirmedItems = cartSender().cancelRepetition(merchantId)
    if (unconfirmedItems) this.addPossibleStoredContents(unconfirmedItems)
    for (let pause = FIRST_PAUSE_MS; isLatest(); pause = Math.min(2 * pause, LONGEST_PAUSE_MS)) {
      // The shopper's last change may still be on its way to the backend.
      await cartSender().waitForAnswers()
      const shopperBefore = recognizedShopperId()
      this.isAnswerOutdated = false
      const answer = isMergeUnsafe() ? undefined : await requestStoredItems(merchantId)
      await restored
      // A new page has nothing to add to the stored cart, and shows it at once, before it knows who is signed in.
      const isOnlyShown = () =>
        !cartSender().isShopperKnown && this.cart.isCartEmpty() && !this.hasUnsavedChange
      if (!isOnlyShown()) await cartSender().waitForShopper()
      if (!isLatest()) return
      const isSameShopper =
        recognizedShopperId() === shopperBefore && (isOnlyShown() || cartSender().isShopperCertain)
      if (answer && isSameShopper && !this.isAnswerOutdated) {
        this.allowForOtherTab(merchantId)
        await this.allowForExpiredLogin(answer)
        if (!isLatest()) return
        if (!isMergeUnsafe()) return this.merge(merchantId, answer)
      }
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  }

  /** This tab may have the changes that another tab has sent, from the browser's copy. They must not count twice. */
  private allowForOtherTab(merchantId: string) {
    const sender = cartSender()
    const { postOfOtherTab: post } = sender
    const isSameCart = post?.shopperId === sender.shopperId && sameId(post?.storeId, merchantId)
    if (!post || !isSameCart || post.age() > LATE_POST_MS) return
    this.addPossibleStoredContents(commonItems(this.cart.getCartItems(), post.items))
    sender.postOfOtherTab = undefined
  }

  /**
   * If the merge would take bottles out of the cart, the shopper has removed or ordered them on another device.
   * Or the login has expired, and `stored` is a guest's cart: then the bottles have to stay. A guest's page doesn't
   * ask: on the way back to it, the account may not know yet that the shopper has signed in and ordered meanwhile.
   */
  private async allowForExpiredLogin(stored: RemoteCartItem[]) {
    if (!cartSender().shopperId) return
    const losesBottles = this.cart
      .getCartItems()
      .some(
        ({ option_id, quantity }) =>
          this.mergedQuantity(option_id, quantity, quantityIn(stored, option_id)) < quantity,
      )
    if (losesBottles && !(await cartSender().isStillSignedIn())) this.addPossibleStoredContents([])
  }

  /** Returns the lines whose quantity has changed on the screen. */
  private merge(merchantId: string, stored: RemoteCartItem[]): ProductRecord[] {
    const { cart } = this
    this.isLoading = false
    if (cart.merchantId && !sameId(cart.merchantId, merchantId)) return []
    const all = stored.flatMap(item => cart.lineFrom(item) ?? [])
    const storedLines = all.filter(({ option }) => sameId(option.merchant_id, merchantId))
    if (storedLines.length < all.length) console.warn('Left out stored products of another store')
    const storedItems = cart.getCartItems(storedLines)
    const changedLines: ProductRecord[] = []
    const lines = [...cart.getProductsList(), ...storedLines]
    for (const [key, line] of new Map(lines.map(line => [cart._getProductKey(line), line]))) {
      const own = cart.products.get(key)
      const before = own?.quantity ?? 0
      const quantity = this.mergedQuantity(key, before, quantityIn(storedItems, key))
      if (quantity !== before) changedLines.push(line)
      // If the shopper changed the add-ons on this page, they stay. If not, those in the stored cart replace
      // them, because another device may have changed them.
      const addOns = this.possibleStoredContents[0]!.find(hasOptionId(key))?.product_modifiers
      if (own && addOns && sameContent(addOns, cart.getSelectedProductModifiers(own.option)))
        own.option.selected_product_modifiers = line.option.selected_product_modifiers
      if (quantity) cart.addProduct(line, quantity, true)
      else cart.products.delete(key)
    }
    const items = cart.getCartItems()
    const anyItem = [items, storedItems, ...this.possibleStoredContents].flat().find(hasProduct)
    this.rememberStoredContent(storedItems)
    // After a change in this tab, the cart is sent even if it equals the stored cart. Another tab may have
    // replaced the stored cart since this tab loaded it.
    const isStored =
      !this.hasUnsavedChange && (isInBrowser(merchantId) || sameContent(storedItems, items))
    if (isStored || !anyItem) cartSender().onStored(merchantId)
    else
      void this.rememberPostedContent(
        items,
        cartSender().send(merchantId, wholeCartUpdate(anyItem, items)),
      )
    if (lines.length) cart.notifyChange()
    return changedLines
  }

  /** All contents that the stored cart may have. For a guest and right after a sign-in it may also be empty. */
  get possibleStoredContents(): CartQuantities[] {
    const { shopperId } = cartSender()
    return shopperId && shopperId === this.ownerId
      ? this.expectedContents
      : [[], ...this.expectedContents]
  }

  /**
   * To call when a guest has signed in. The bottles in the cart may be in the account's cart as well, and then count
   * once. What the guest has taken out stays in the account's cart.
   */
  joinAccount(): void {
    this.ownerId = undefined
    this.expectedContents = [this.guestItems]
  }

  /** To call when another tab has sent this store's cart: what this tab is just loading is out of date. */
  loadAgain(): void {
    this.isAnswerOutdated = true
  }

  /** What a guest had in the cart before anybody may have signed in. */
  get guestItems(): CartQuantities {
    return this.isLoading ? this.itemsBeforeLoad : this.cart.getCartItems()
  }

  /** To call when nothing is known of the stored cart, as on a new page. */
  forgetStoredContent(): void {
    this.rememberStoredContent([])
    this.ownerId = undefined
  }

  /** Whether the cart on the screen was last the same as a signed-in shopper's stored cart. */
  get isOfAccount(): boolean {
    return this.ownerId !== undefined
  }

  addPossibleStoredContents(...contents: CartQuantities[]): void {
    this.expectedContents.push(...contents)
  }

  /** Makes the next merge take an option's quantity from this page, whatever quantity is stored. */
  ignoreStoredQuantity(option_id: string, product_id?: string): void {
    const otherLines = this.expectedContents.at(-1)!.filter(line => !hasOptionId(option_id)(line))
    // The merge adds only bottles that the stored cart has beyond the expected quantity. Beyond this huge
    // quantity there are none.
    const quantity = Number.MAX_SAFE_INTEGER
    this.expectedContents.push([{ option_id, product_id, quantity }, ...otherLines], otherLines)
  }

  /**
   * To call when the stored cart certainly has this content. Sends nothing.
   */
  rememberStoredContent(content: CartQuantities): void {
    this.expectedContents = [content]
    this.itemsBeforeLoad = []
    this.ownerId = cartSender().shopperId
  }

  /**
   * To call when this content is being posted: the stored cart may have it from now on. `post` resolves to
   * the content that the backend has in the end, or to undefined if that is unknown.
   */
  async rememberPostedContent(
    content: CartQuantities,
    post: Promise<CartQuantities | undefined>,
  ): Promise<void> {
    this.expectedContents.push(content)
    const stored = await post
    // The answer is out of date if the stored cart has been loaded meanwhile, or is loading.
    if (!stored || this.isLoading || !this.expectedContents.includes(stored)) return
    this.rememberStoredContent(stored)
    this.hasUnsavedChange = false
  }

  /** Returns an option's quantity in the merged cart. `here` is its quantity on this page. */
  mergedQuantity(optionId: string, here: number, stored: number): number {
    const possible = this.possibleStoredContents.map(content => quantityIn(content, optionId))
    const most = Math.max(...possible)
    const isRemovedHere = !here && most > 0
    if (isRemovedHere) return 0
    const inBothBefore = Math.max(Math.min(stored, most), Math.min(...possible))
    return Math.max(0, here + stored - inBothBefore)
  }
}

/**
 * Whether the stored cart can't be merged now. During a sign-in it may be the guest's cart or the account's.
 * While an order is pending, nobody knows whether the stored cart still has the ordered bottles.
 */
const isMergeUnsafe = () => isSignInUnresolved() || cartSender().isPaused

/** Whether this is a guest's cart, and this browser has it. */
const isInBrowser = (merchantId: string) =>
  cartSender().isGuest && cartSender().hasGuestCart(merchantId)

/** Loads the stored cart. Returns undefined if the backend doesn't answer, or asks for patience. */
async function requestStoredItems(merchantId: string): Promise<RemoteCartItem[] | undefined> {
  if (isInBrowser(merchantId)) return []
  const answer = await orvix()
    .cartSync.get(merchantId)
    .catch(() => undefined)
  if (succeeded(answer)) return answer?.data?.cart?.items ?? []
  return isGuestRefused(answer) ? [] : undefined
}

/** Some backends keep carts only for shoppers who are signed in. */
const isGuestRefused = (answer?: ApiResult) =>
  !cartSender().shopperId && GUEST_REFUSALS.includes(Number(answer?.result))

const hasProduct = (
  line: CartQuantities[number],
): line is CartQuantities[number] & { product_id: string } => Boolean(line.product_id)

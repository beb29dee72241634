import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { RemoteCartItem } from '../client/records/cart'
import type { ProductRecord } from '../client/records/product'
import { LatestOnly } from '../tools/latest-only'
import { sameContent } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import type { Cart } from './cart'
import {
  type CartQuantities,
  cartPosts,
  hasOptionId,
  quantityIn,
  wholeCartUpdate,
} from './cart-posts'
import { isSigningIn } from './signing-in'

/** Pauses between two tries to load the stored cart, in ms: each is twice as long as the last one. */
const FIRST_PAUSE_MS = 2_000
const LONGEST_PAUSE_MS = 60_000

/**
 * The backend's copy of a cart, as far as this page knows it.
 *
 * The shopper can change the cart on the screen while the stored cart is still loading. Then both
 * are merged: bottles that both carts had before count once, and what either cart has gained since
 * is added. With 2 bottles before, 3 here and 2 stored make 3, and 3 here and 4 stored make 5.
 */
export class StoredCartSync {
  readonly loads = new LatestOnly()
  /** While the stored cart is loading, no change is sent: it would replace a cart not read yet. */
  isLoading = false
  /** The shopper has changed something in this tab that the backend may not have yet. */
  hasUnsavedChange = false
  /** Every content that the stored cart may have by now: more than one while a post is unanswered. */
  private candidateContents: CartQuantities[] = [[]]
  /** The signed-in shopper whose stored cart `contents` describes; undefined for a guest. */
  private ownerId?: string

  /** `cart` is replaced when the offer type changes: the shopper's lines then move to a new `Cart`. */
  constructor(public cart: Cart) {}

  /** See `Cart.loadFromRemote`. */
  async load(
    merchantId: string,
    restored?: Promise<unknown>,
  ): Promise<ProductRecord[] | undefined> {
    const isLatest = this.loads.start()
    // The backend may have these very lines already: they must not count twice.
    if (!this.isLoading) this.addPossibleContents(this.cart.getCartItems())
    this.isLoading = true
    for (let pause = FIRST_PAUSE_MS; isLatest(); pause = Math.min(2 * pause, LONGEST_PAUSE_MS)) {
      // The shopper's last change may still be on its way to the backend.
      await cartPosts().waitForAnswers()
      const { get } = orvix().cartSync
      const answer = isMergeUnsafe() ? undefined : await get(merchantId).catch(() => undefined)
      await restored
      if (!isLatest()) return
      if (succeeded(answer) && !isMergeUnsafe()) {
        return this.merge(merchantId, answer?.data?.cart?.items ?? [])
      }
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  }

  /**
   * Merges the stored cart into the cart on the screen. Returns the lines whose quantity has changed on the
   * screen.
   */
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
      // Add-ons that were changed on this page stay. Otherwise the add-ons in the stored cart count, because
      // another device may have changed them.
      const addOns = this.possibleContents[0]!.find(hasOptionId(key))?.product_modifiers
      if (own && addOns && sameContent(addOns, cart.getSelectedProductModifiers(own.option)))
        own.option.selected_product_modifiers = line.option.selected_product_modifiers
      if (quantity) cart.addProduct(line, quantity, true)
      else cart.products.delete(key)
    }
    const items = cart.getCartItems()
    const anyItem = [items, storedItems, ...this.possibleContents].flat().find(hasProduct)
    this.noteContent(storedItems)
    // After a change in this tab the cart is sent even if it equals the stored one: another tab may
    // have replaced the stored cart since this tab read it.
    const isStored = !this.hasUnsavedChange && sameContent(storedItems, items)
    if (isStored || !anyItem) cartPosts().onStored(merchantId)
    else
      void this.notePostedContent(
        items,
        cartPosts().send(merchantId, wholeCartUpdate(anyItem, items)),
      )
    if (lines.length) cart.notifyChange()
    return changedLines
  }

  /**
   * What the stored cart may hold. Unless it surely is this shopper's, it may also be empty: a
   * sign-in replaces the guest's cart by the account's.
   */
  get possibleContents(): CartQuantities[] {
    const { shopperId } = cartPosts()
    return shopperId && shopperId === this.ownerId
      ? this.candidateContents
      : [[], ...this.candidateContents]
  }

  addPossibleContents(...contents: CartQuantities[]): void {
    this.candidateContents.push(...contents)
  }

  /** The cart on this page decides the quantity of this option, whatever is stored. */
  preferPageQuantity(option_id: string, product_id?: string): void {
    const otherLines = this.candidateContents.at(-1)!.filter(line => !hasOptionId(option_id)(line))
    // As if both carts had any number of this option before: so none of its stored bottles counts as added on
    // another device.
    const quantity = Number.MAX_SAFE_INTEGER
    this.candidateContents.push([{ option_id, product_id, quantity }, ...otherLines], otherLines)
  }

  /** The stored cart certainly has this content now. */
  noteContent(content: CartQuantities): void {
    this.candidateContents = [content]
    this.ownerId = cartPosts().shopperId
  }

  /**
   * Remembers that the stored cart may have this content, because it is being posted. `post` resolves to the
   * content that the backend then has, or to undefined when that is uncertain.
   */
  async notePostedContent(
    content: CartQuantities,
    post: Promise<CartQuantities | undefined>,
  ): Promise<void> {
    this.candidateContents.push(content)
    const stored = await post
    // The answer is out of date if the stored cart has been loaded meanwhile, or is loading.
    if (!stored || this.isLoading || !this.candidateContents.includes(stored)) return
    this.noteContent(stored)
    this.hasUnsavedChange = false
  }

  /**
   * The quantity of an option in the merged cart, from its quantity on this page and in the stored
   * cart: 3 here, 2 stored, 2 in both before: 3.
   */
  mergedQuantity(optionId: string, here: number, stored: number): number {
    const possible = this.possibleContents.map(content => quantityIn(content, optionId))
    const most = Math.max(...possible)
    const isRemovedHere = !here && most > 0
    if (isRemovedHere) return 0
    const inBothBefore = Math.max(Math.min(stored, most), Math.min(...possible))
    return here + stored - inBothBefore
  }
}

/**
 * Whether the stored cart can't be merged now. During a sign-in it may be the guest's or the account's.
 * During an order it may still hold the ordered bottles, or not; they leave the cart on this page when
 * the order is answered.
 */
const isMergeUnsafe = () => isSigningIn() || cartPosts().isPaused

const hasProduct = (
  line: CartQuantities[number],
): line is CartQuantities[number] & { product_id: string } => Boolean(line.product_id)

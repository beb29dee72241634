import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { RemoteCartItem } from '../client/records/cart'
import type { ProductRecord } from '../client/records/product'
import { latestOnly } from '../tools/latest-only'
import { sameContent } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import type { Cart } from './cart'
import { type CartQuantities, cartPosts, isOption, quantityIn, wholeCartChange } from './cart-posts'
import { isSigningIn } from './signing-in'

/** Pauses between two tries to load the stored cart, in ms: each is twice as long as the last one. */
const FIRST_PAUSE = 2_000
const LONGEST_PAUSE = 60_000

/**
 * The backend's copy of a cart, as far as this page knows it.
 *
 * The shopper changes the cart on her screen at once, also while the stored cart is still loading. When
 * that has come, the two are merged: each option counts once what both knew of, and adds what only one
 * of them has. With 2 bottles known to both, 3 here and 2 stored make 3, and 3 here and 4 stored make 5.
 */
export class StoredCart {
  /** Started anew by each load, and when the cart is cleared: an older load then has no effect. */
  readonly supersedeLoads = latestOnly()
  /** The stored cart is loading. A change that was sent meanwhile would replace it unseen. */
  isLoading = false
  /** The shopper has changed something in this tab that the backend may not have yet. */
  isChanged = false
  /** Every content that the backend's cart may have by now: more than one while a post is unanswered. */
  private contents: CartQuantities[] = [[]]
  /** Whose account these contents were in. */
  private ownerId?: string

  /** When the offer type changes, another cart takes over the stored one. */
  constructor(public cart: Cart) {}

  /** See `Cart.loadFromRemote`. */
  async load(merchantId: string, kept?: Promise<unknown>): Promise<ProductRecord[] | undefined> {
    const isLatest = this.supersedeLoads()
    // The lines on this page may be the same as those in the stored cart.
    if (!this.isLoading) this.addPossibleContents(this.cart.getCartItems())
    this.isLoading = true
    for (let pause = FIRST_PAUSE; isLatest(); pause = Math.min(2 * pause, LONGEST_PAUSE)) {
      // The shopper's last change may still be on its way to the stored cart.
      await cartPosts().waitForAnswers()
      const { get } = orvix().cartSync
      const answer = isUncertain() ? undefined : await get(merchantId).catch(() => undefined)
      await kept
      if (!isLatest()) return
      if (succeeded(answer) && !isUncertain()) {
        return this.merge(merchantId, answer?.data?.cart?.items ?? [])
      }
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  }

  /** Merges the stored cart into the one on the screen. Answers the lines that changed there. */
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
      // Add-ons that were chosen on this page stay. Unchanged ones follow another device.
      const known = this.possibleContents[0]!.find(isOption(key))?.product_modifiers
      if (own && known && sameContent(known, cart.getSelectedProductModifiers(own.option)))
        own.option.selected_product_modifiers = line.option.selected_product_modifiers
      if (quantity) cart.addProduct(line, quantity, true)
      else cart.products.delete(key)
    }
    const items = cart.getCartItems()
    const anyItem = [items, storedItems, ...this.possibleContents].flat().find(hasProduct)
    this.setContent(storedItems)
    // After a change in this tab the cart is sent even if it is the same: another tab may have replaced
    // the stored cart since it was read.
    const isStored = !this.isChanged && sameContent(storedItems, items)
    if (isStored || !anyItem) cartPosts().onStored(merchantId)
    else void this.send(items, cartPosts().send(merchantId, wholeCartChange(anyItem, items)))
    if (lines.length) cart.notifyChange()
    return changedLines
  }

  /** A guest's cart may have become one of an account, of whose content nothing is known. */
  get possibleContents(): CartQuantities[] {
    const { shopperId } = cartPosts()
    return shopperId && shopperId === this.ownerId ? this.contents : [[], ...this.contents]
  }

  addPossibleContents(...contents: CartQuantities[]): void {
    this.contents.push(...contents)
  }

  /** The cart on this page decides the quantity of this option, whatever is stored. */
  keepOwnQuantity(option_id: string, product_id?: string): void {
    const others = this.contents.at(-1)!.filter(line => !isOption(option_id)(line))
    const quantity = Number.MAX_SAFE_INTEGER
    this.contents.push([{ option_id, product_id, quantity }, ...others], others)
  }

  /** The backend's cart has this content for certain. */
  setContent(units: CartQuantities): void {
    this.contents = [units]
    this.ownerId = cartPosts().shopperId
  }

  /** `sent` answers the content that the backend has then, or nothing when that is not certain. */
  async send(units: CartQuantities, sent: Promise<CartQuantities | undefined>): Promise<void> {
    this.contents.push(units)
    const stored = await sent
    // Since then the stored cart may have been loaded, or be loading while there are newer changes here.
    if (!stored || this.isLoading || !this.contents.includes(stored)) return
    this.setContent(stored)
    this.isChanged = false
  }

  /** How many of an option the merged cart has, with `here` of it on this page and `stored` of it stored. */
  mergedQuantity(optionId: string, here: number, stored: number): number {
    const known = this.possibleContents.map(units => quantityIn(units, optionId))
    const most = Math.max(...known)
    const isTakenOut = !here && most > 0
    if (isTakenOut) return 0
    const common = Math.max(Math.min(stored, most), Math.min(...known))
    return here + stored - common
  }
}

/**
 * During a sign-in nobody knows whether the stored cart is the guest's or the account's. During an order
 * nobody knows whether it still holds what is ordered: those bottles leave this cart with the answer.
 */
const isUncertain = () => isSigningIn() || cartPosts().isPaused

const hasProduct = (
  line: CartQuantities[number],
): line is CartQuantities[number] & { product_id: string } => Boolean(line.product_id)

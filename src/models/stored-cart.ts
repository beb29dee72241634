import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { RemoteCartItem } from '../client/records/cart'
import type { ProductRecord } from '../client/records/product'
import { latest } from '../tools/latest'
import { sameContent } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import type { Cart } from './cart'
import { cartPosts, changeTo, of, type Units, unitsOf } from './cart-posts'
import { isSigningIn } from './signing-in'

/** Pauses before one that did not come is asked for again, from the first to the longest. */
const FIRST_PAUSE = 2_000
const LONGEST_PAUSE = 60_000

/**
 * What the backend keeps of a cart, as far as this page knows.
 *
 * The shopper changes her cart at once, whatever is on its way. When the stored one comes, each option
 * has what both had in common, and whatever either of them has beside it: nothing gets lost, and nothing
 * counts twice.
 */
export class StoredCart {
  /** Called for a cart that has been cleared, too: nobody wants what is still on its way. */
  readonly loads = latest()
  /** It is on its way. Sent before it has come, a change would take its place. */
  isAwaited = false
  /** The shopper has changed something in this very tab that may not be there yet. */
  isChanged = false
  /** Any of these may be there. Only one, when it is known. */
  private may: Units[] = [[]]
  /** Whose account has it. A guest's may have turned into one of which nothing is known. */
  private whose?: string

  /** A cart of another offer type takes over the stored one, too. */
  constructor(public cart: Cart) {}

  /** What `Cart.loadFromRemote` does. */
  async load(merchantId: string, kept?: Promise<unknown>): Promise<ProductRecord[] | undefined> {
    const isLatest = this.loads()
    // What is here already may be among what she left there.
    if (!this.isAwaited) this.suppose(this.cart.getCartItems())
    this.isAwaited = true
    for (let pause = FIRST_PAUSE; isLatest(); pause = Math.min(2 * pause, LONGEST_PAUSE)) {
      // What she has just put in there may still be on its way.
      await cartPosts().arrived()
      const { get } = orvix().cartSync
      const answer = isSigningIn() ? undefined : await get(merchantId).catch(() => undefined)
      await kept
      if (!isLatest()) return
      // By now it may be a guest's, and the backend's next one in her account.
      if (succeeded(answer) && !isSigningIn()) {
        return this.join(merchantId, answer?.data?.cart?.items ?? [])
      }
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  }

  /** It has come. */
  private join(merchantId: string, stored: RemoteCartItem[]): ProductRecord[] {
    const { cart } = this
    this.isAwaited = false
    if (cart.merchantId && !sameId(cart.merchantId, merchantId)) return []
    const all = stored.flatMap(item => cart.lineFrom(item) ?? [])
    const left = all.filter(({ option }) => sameId(option.merchant_id, merchantId))
    if (left.length < all.length) console.warn('Left out stored products of another store')
    const there = cart.getCartItems(left)
    const news: ProductRecord[] = []
    const lines = [...cart.getProductsList(), ...left]
    for (const [key, line] of new Map(lines.map(line => [cart._getProductKey(line), line]))) {
      const mine = cart.products.get(key)
      const before = mine?.quantity ?? 0
      const quantity = this.together(key, before, unitsOf(there, key))
      if (quantity !== before) news.push(line)
      // Add-ons that she has chosen here stay. Those of before may have changed on another device.
      const known = this.known[0]!.find(of(key))?.product_modifiers
      if (mine && known && sameContent(known, cart.getSelectedProductModifiers(mine.option)))
        mine.option.selected_product_modifiers = line.option.selected_product_modifiers
      if (quantity) cart.addProduct(line, quantity, true)
      else cart.products.delete(key)
    }
    const items = cart.getCartItems()
    const one = [items, there, ...this.known].flat().find(isOfProduct)
    this.found(there)
    // What she has changed meanwhile is sent in any case: another tab's cart may be there by now.
    const isSame = !this.isChanged && sameContent(there, items)
    if (isSame || !one) cartPosts().onStored(merchantId)
    else void this.send(items, cartPosts().send(merchantId, changeTo(items, one)))
    if (lines.length) cart.notifyChange()
    return news
  }

  get known(): Units[] {
    const { shopperId } = cartPosts()
    return shopperId && shopperId === this.whose ? this.may : [[], ...this.may]
  }

  suppose(...contents: Units[]): void {
    this.may.push(...contents)
  }

  /** However many are there: she wants what is in the cart. */
  insist(option_id: string, product_id?: string): void {
    const others = this.may.at(-1)!.filter(line => !of(option_id)(line))
    const quantity = Number.MAX_SAFE_INTEGER
    this.may.push([{ option_id, product_id, quantity }, ...others], others)
  }

  found(units: Units): void {
    this.may = [units]
    this.whose = cartPosts().shopperId
  }

  /** `sent` tells what is there then, or nothing when that is not sure. */
  async send(units: Units, sent: Promise<Units | undefined>): Promise<void> {
    this.may.push(units)
    const there = await sent
    // The stored cart itself may have come since, or be on its way with changes of hers beside it.
    if (!there || this.isAwaited || !this.may.includes(there)) return
    this.found(there)
    this.isChanged = false
  }

  /** How many there are, when the page has `here` and the backend `there`. */
  together(optionId: string, here: number, there: number): number {
    const known = this.known.map(units => unitsOf(units, optionId))
    const most = Math.max(...known)
    // She has taken it out.
    if (!here && most) return 0
    const common = Math.max(Math.min(there, most), Math.min(...known))
    return here + there - common
  }
}

const isOfProduct = (line: Units[number]): line is Units[number] & { product_id: string } =>
  Boolean(line.product_id)

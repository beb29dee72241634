import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { CartSyncAction, CartSyncItem } from '../client/records/cart'
import type { OrderLine } from '../client/records/order'
import { sameId } from '../tools/same-id'
import { service } from '../tools/service'
import { withTimeout } from '../tools/with-timeout'
import { isSigningIn } from './signing-in'

/** The quantity of each option in a cart; its product and add-ons only where they are known. */
export type CartQuantities = (Pick<CartSyncItem, 'option_id' | 'quantity'> &
  Partial<CartSyncItem>)[]

/** The last change of a store's cart, and the whole cart after it. */
interface Change {
  action: CartSyncAction
  items: CartSyncItem[]
}

/** The last post to a store's cart. */
interface Sent {
  action: CartSyncAction
  /** The whole cart; nothing, when it was another shopper's. */
  items?: CartSyncItem[]
  /** How many posts to this store are unanswered. */
  underWay: number
  /** The last post may be lost, or an older one may have arrived after it. */
  isUnsure?: boolean
  /** The next post of the same cart, for all who wait for it. */
  again?: Promise<CartSyncItem[] | undefined>
}

/** A post that takes longer counts as lost, in ms. */
const ARRIVED_WITHIN = 4_000

/** The pause before a cart is sent once more, in ms. */
const AGAIN_AFTER = 3_000

/**
 * Sends each change of a cart to the backend, which keeps the cart for the next visit.
 *
 * Each post has the whole cart, so one that arrived after an order would bring the bought bottles back.
 * Therefore an order waits for the posts under way, and later changes wait for the order, also those at
 * another store.
 */
export class CartPosts {
  /** Who is signed in; nothing for a guest. */
  shopperId?: string
  private readonly underWay = new Set<Promise<unknown>>()
  /** By store, the last change since an order was sent; nothing, while there is no order under way. */
  private waiting?: Map<string, Change>
  /** By store. */
  private readonly sent = new Map<string, Sent>()
  onSend: (answer: Promise<unknown>) => void = () => {}
  /** Called whenever the backend has the newest cart of a store. */
  onStored: (storeId: string) => void = () => {}

  /** Answers the cart that the backend has then, or nothing when that is not certain. */
  async send(storeId: string, change: Change): Promise<CartSyncItem[] | undefined> {
    if (this.waiting) return void this.waiting.set(storeId, change)
    const { action, items } = change
    const sent: Sent = Object.assign(this.sent.get(storeId) ?? { underWay: 0 }, change)
    this.sent.set(storeId, sent)
    const isAlone = !sent.underWay++
    const answer = orvix().cartSync.update(storeId, [action], items)
    this.underWay.add(answer)
    this.onSend(answer)
    const isTaken = await answer.then(succeeded, () => undefined)
    this.underWay.delete(answer)
    sent.underWay--
    // The order that is under way and this post may have arrived in either order.
    sent.isUnsure = isTaken === undefined || !isAlone || sent.items !== items || !!this.waiting
    if (sent.isUnsure) return this.sendAgain(storeId, sent)
    if (!isTaken) return
    this.onStored(storeId)
    return items
  }

  private sendAgain(storeId: string, sent: Sent): Promise<CartSyncItem[] | undefined> {
    sent.again ??= this.repeat(storeId, sent)
    return sent.again
  }

  private async repeat(storeId: string, sent: Sent): Promise<CartSyncItem[] | undefined> {
    await (sent.underWay || new Promise(resolve => setTimeout(resolve, AGAIN_AFTER)))
    sent.again = undefined
    const { action, items, isUnsure, underWay } = sent
    // An order empties the stored cart, and a sign-in replaces it by the one of the account.
    if (items && isUnsure && !underWay && !this.waiting && !isSigningIn())
      return this.send(storeId, wholeCartChange(action, items))
  }

  /**
   * Another shopper is signed in from now on, or nobody. The last one's cart is not sent again; the next
   * one's is, where a late post of the last one may have replaced it.
   */
  setShopper(shopperId?: string): void {
    this.shopperId = shopperId
    for (const sent of this.sent.values()) sent.items = undefined
  }

  /** Another tab has changed the cart, and sends it. This tab then repeats no older one. */
  takeItemsFromOtherTab(storeId: string, items: CartSyncItem[]): void {
    const sent = this.sent.get(storeId)
    if (sent?.items) sent.items = items
  }

  /** Whether the backend may still have an older cart of this store. */
  hasUnsavedChanges(storeId: string): boolean {
    const { items, underWay, isUnsure } = this.sent.get(storeId) ?? {}
    return Boolean(underWay || (items && isUnsure) || this.waiting?.has(storeId))
  }

  get hasAnyUnsavedChanges(): boolean {
    return [...this.sent.keys()].some(storeId => this.hasUnsavedChanges(storeId))
  }

  /** An order is on its way to the store, which takes its bottles out of the stored cart. */
  get isPaused(): boolean {
    return this.waiting !== undefined
  }

  /** Settles once all posts so far are answered or lost. */
  async waitForAnswers(): Promise<void> {
    if (this.underWay.size) await withTimeout(ARRIVED_WITHIN, Promise.allSettled(this.underWay))
  }

  /** Holds back changes until `resume`. Settles once all posts so far are answered or lost. */
  pause(): Promise<void> {
    this.waiting = new Map()
    return this.waitForAnswers()
  }

  /** Sends the changes that were held back, without the bottles that were bought meanwhile. */
  resume(ordered: readonly OrderLine[] = []): void {
    const { waiting = [] } = this
    this.waiting = undefined
    const bought = ordered.map(({ product }) => product)
    const storeId = bought[0]?.merchant_id ?? ''
    const sent = this.sent.get(storeId)
    if (sent?.items) sent.items = without(bought, sent.items)
    for (const [id, change] of waiting) {
      const { action, items } = change
      const hasOrdered = sameId(id, storeId)
      void this.send(id, hasOrdered ? wholeCartChange(action, without(bought, items)) : change)
    }
    for (const [id, sent] of this.sent) void this.sendAgain(id, sent)
  }
}

/**
 * A post needs exactly one action, also when the cart is sent without a new change: the list of an
 * emptied cart is left out of the request, and only "removeProduct" tells of it. This action says how
 * many of an option the cart has now. The action of an earlier post could bring back what was bought.
 */
export function wholeCartChange(
  { product_id, option_id }: Pick<CartSyncItem, 'product_id' | 'option_id'>,
  items: CartSyncItem[],
): Change {
  const quantity = quantityIn(items, option_id)
  const action = quantity ? 'addProduct' : 'removeProduct'
  return { action: { action, product_id, option_id, quantity }, items }
}

export const isOption =
  (optionId: string) =>
  ({ option_id }: CartQuantities[number]) =>
    sameId(option_id, optionId)

export function quantityIn(units: CartQuantities, optionId: string): number {
  return units.find(isOption(optionId))?.quantity ?? 0
}

function without(bought: CartQuantities, items: CartSyncItem[]): CartSyncItem[] {
  return items
    .map(item => ({ ...item, quantity: item.quantity - quantityIn(bought, item.option_id) }))
    .filter(({ quantity }) => quantity > 0)
}

export const cartPosts = service(() => new CartPosts())

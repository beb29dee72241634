import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { CartSyncAction, CartSyncItem } from '../client/records/cart'
import type { OrderLine } from '../client/records/order'
import { sameId } from '../tools/same-id'
import { service } from '../tools/service'
import { within } from '../tools/within'
import { isSigningIn } from './signing-in'

/** How many there are of each option, with which add-ons where that is known. */
export type Units = (Pick<CartSyncItem, 'option_id' | 'quantity'> & Partial<CartSyncItem>)[]

/** What has been done to a store's cart, and what it holds since. */
interface Change {
  action: CartSyncAction
  items: CartSyncItem[]
}

/** What was sent last to a store's cart, and how far that is. */
interface Sent {
  action: CartSyncAction
  /** Nothing, when it was another shopper's. */
  items?: CartSyncItem[]
  underWay: number
  /** What was sent last may have got lost, or something older may have come after it. */
  isUnsure?: boolean
}

/** One that takes longer is lost. */
const ARRIVED_WITHIN = 4_000

/** Until something is sent again that may not be there. */
const AGAIN_AFTER = 3_000

/**
 * Changes of the cart on their way to the backend, which keeps it for the next visit. One that came
 * there after an order would bring the bought bottles back. So an order waits for those under way,
 * and whatever changes meanwhile waits for the order, also at a store to which she has gone on.
 */
export class CartPosts {
  /** Who shops here; nothing, as long as that is nobody's account. */
  shopperId?: string
  private readonly underWay = new Set<Promise<unknown>>()
  /** By store. */
  private waiting?: Map<string, Change>
  /** By store. */
  private readonly sent = new Map<string, Sent>()
  onSend: (answer: Promise<unknown>) => void = () => {}
  /** Called whenever the backend has all that was changed at a store. */
  onStored: (storeId: string) => void = () => {}

  /** Answers what the backend has then, or nothing when that is not sure. */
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
    // While an order is on its way nobody knows which of the two came first.
    sent.isUnsure = isTaken === undefined || !isAlone || sent.items !== items || !!this.waiting
    if (sent.isUnsure) return this.sendAgain(storeId, sent)
    if (!isTaken) return
    this.onStored(storeId)
    return items
  }

  private async sendAgain(storeId: string, sent: Sent): Promise<CartSyncItem[] | undefined> {
    if (!sent.underWay) await new Promise(resolve => setTimeout(resolve, AGAIN_AFTER))
    const { action, items, isUnsure, underWay } = sent
    // An order takes with it whatever the backend has, and her account may have a cart of its own.
    if (items && isUnsure && !underWay && !this.waiting && !isSigningIn())
      return this.send(storeId, changeTo(items, action))
  }

  /**
   * Who shops here from now on. What one shopper has changed is sent again for nobody else. The next
   * one's cart is, if something of hers is late to arrive.
   */
  isFor(shopperId?: string): void {
    this.shopperId = shopperId
    for (const sent of this.sent.values()) sent.items = undefined
  }

  /** The cart has changed in another tab, which sends it. Nothing older follows from here. */
  keepUp(storeId: string, items: CartSyncItem[]): void {
    const sent = this.sent.get(storeId)
    if (sent?.items) sent.items = items
  }

  /** Whether the backend may still lack something that was sent there. */
  isMissing(storeId: string): boolean {
    const { items, underWay, isUnsure } = this.sent.get(storeId) ?? {}
    return Boolean(underWay || (items && isUnsure) || this.waiting?.has(storeId))
  }

  get isAnyMissing(): boolean {
    return [...this.sent.keys()].some(storeId => this.isMissing(storeId))
  }

  /** Settles once the backend knows what was sent so far. */
  async arrived(): Promise<void> {
    if (this.underWay.size) await within(ARRIVED_WITHIN, Promise.allSettled(this.underWay))
  }

  /** Until it ends, changes wait. Settles once all that was sent has arrived. */
  pause(): Promise<void> {
    this.waiting = new Map()
    return this.arrived()
  }

  /** Whatever waits, or is late to arrive, holds a whole cart, also what was bought from it. */
  resume(ordered: readonly OrderLine[] = []): void {
    const { waiting = [] } = this
    this.waiting = undefined
    const bought = ordered.map(({ product }) => product)
    const storeId = bought[0]?.merchant_id ?? ''
    const sent = this.sent.get(storeId)
    if (sent?.items) sent.items = without(bought, sent.items)
    for (const [id, change] of waiting) {
      const { action, items } = change
      const isSold = sameId(id, storeId)
      void this.send(id, isSold ? changeTo(without(bought, items), action) : change)
    }
    for (const [id, sent] of this.sent) void this.sendAgain(id, sent)
  }
}

/**
 * The backend is told exactly one change with each cart. One that is sent without a new change, or has
 * lost what was bought since, tells how many it holds now of one option: an older change could bring
 * back what was bought, and an emptied cart without any would read like no cart at all.
 */
export function changeTo(
  items: CartSyncItem[],
  { product_id, option_id }: Pick<CartSyncItem, 'product_id' | 'option_id'>,
): Change {
  const quantity = unitsOf(items, option_id)
  const action = quantity ? 'addProduct' : 'removeProduct'
  return { action: { action, product_id, option_id, quantity }, items }
}

export const of =
  (optionId: string) =>
  ({ option_id }: Units[number]) =>
    sameId(option_id, optionId)

export function unitsOf(units: Units, optionId: string): number {
  return units.find(of(optionId))?.quantity ?? 0
}

function without(bought: Units, items: CartSyncItem[]): CartSyncItem[] {
  return items
    .map(item => ({ ...item, quantity: item.quantity - unitsOf(bought, item.option_id) }))
    .filter(({ quantity }) => quantity > 0)
}

export const cartPosts = service(() => new CartPosts())

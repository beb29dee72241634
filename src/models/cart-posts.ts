import { succeeded } from '../client/api-result'
import { orvix } from '../client/orvix'
import type { CartSyncAction, CartSyncItem } from '../client/records/cart'
import type { OrderLine } from '../client/records/order'
import { sameId } from '../tools/same-id'
import { unheard } from '../tools/unheard'
import { within } from '../tools/within'

/** What has been done to a store's cart, and what it holds since. */
interface Change {
  actions: CartSyncAction[]
  items: CartSyncItem[]
}

/** What was sent last to a store's cart, and how far that is. */
interface Sent {
  /** Nothing, when it was another shopper's. */
  items?: CartSyncItem[]
  underWay: number
  /** Two were under way at once: the backend may have taken the older one last. */
  isUnsure: boolean
  isLost: boolean
}

/** One that takes longer is lost. */
const ARRIVED_WITHIN = 4_000

/** Until one that got lost is sent again. */
const AGAIN_AFTER = 5_000

/**
 * Changes of the cart on their way to the backend, which keeps it for the next visit. One that came
 * there after an order would bring the bought bottles back. So an order waits for those under way,
 * and whatever changes meanwhile waits for the order, also at a store to which she has gone on.
 */
class CartPosts {
  private readonly underWay = new Set<Promise<unknown>>()
  /** By store. */
  private waiting?: Map<string, Change>
  /** By store. */
  private readonly sent = new Map<string, Sent>()
  private readonly listeners: ((storeId: string) => void)[] = []

  /** Calls back whenever the backend has all that was changed at a store. */
  onStored(callback: (storeId: string) => void): void {
    this.listeners.push(callback)
  }

  send(storeId: string, { actions, items }: Change): void {
    if (this.waiting) {
      const before = this.waiting.get(storeId)?.actions ?? []
      this.waiting.set(storeId, { actions: [...before, ...actions], items })
      return
    }
    const answer = unheard(orvix().cartSync.update(storeId, actions, items))
    this.underWay.add(answer)
    const sent = this.sent.get(storeId) ?? { underWay: 0, isUnsure: false, isLost: false, items }
    const isUnsure = sent.isUnsure || sent.underWay > 0
    this.sent.set(storeId, Object.assign(sent, { items, isUnsure, underWay: sent.underWay + 1 }))
    const settle = (isStored?: boolean) => {
      this.underWay.delete(answer)
      sent.underWay--
      sent.isLost ||= isStored === undefined
      if (!sent.underWay) this.settled(storeId, sent, isStored)
    }
    answer.then(
      result => settle(succeeded(result)),
      () => settle(),
    )
  }

  private settled(storeId: string, sent: Sent, isStored = false): void {
    const { isUnsure, isLost, items } = sent
    // An order takes with it whatever the backend has.
    if (this.waiting || !items) return
    Object.assign(sent, { isUnsure: false, isLost: false })
    const again = () => this.send(storeId, { actions: [], items })
    if (isUnsure) again()
    else if (isLost) setTimeout(() => sent.items === items && again(), AGAIN_AFTER)
    else if (isStored) this.foundStored(storeId)
  }

  /**
   * What one shopper has changed is sent again for nobody else. The next one's cart is, if something of
   * hers is late to arrive.
   */
  forget(): void {
    for (const sent of this.sent.values())
      Object.assign(sent, { items: undefined, isUnsure: false, isLost: false })
  }

  /** Whether the backend may still lack something that was sent there. */
  isMissing(storeId: string): boolean {
    const { underWay = 0, isLost } = this.sent.get(storeId) ?? {}
    return Boolean(underWay || isLost || this.waiting?.has(storeId))
  }

  foundStored(storeId: string): void {
    for (const hear of this.listeners) hear(storeId)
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
  resume(bought: readonly OrderLine[] = []): void {
    const waiting = this.waiting ?? []
    this.waiting = undefined
    const { merchant_id: storeId = '' } = bought[0]?.product ?? {}
    const sent = this.sent.get(storeId)
    if (sent?.items && bought.length)
      Object.assign(sent, {
        items: without(bought, sent.items),
        isUnsure: sent.underWay > 0,
        isLost: false,
      })
    for (const [id, { actions, items }] of waiting)
      this.send(id, { actions, items: sameId(id, storeId) ? without(bought, items) : items })
    for (const [id, sent] of this.sent)
      if (!sent.underWay && (sent.isUnsure || sent.isLost)) this.settled(id, sent)
  }
}

function without(bought: readonly OrderLine[], items: CartSyncItem[]): CartSyncItem[] {
  const unitsOf = ({ option_id }: CartSyncItem) =>
    bought.find(({ product }) => sameId(product.option_id, option_id))?.product.quantity ?? 0
  return items
    .map(item => ({ ...item, quantity: item.quantity - unitsOf(item) }))
    .filter(({ quantity }) => quantity > 0)
}

export const cartPosts = new CartPosts()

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

/** One that takes longer is lost. */
const ARRIVED_WITHIN = 4_000

/**
 * Changes of the cart on their way to the backend, which keeps it for the next visit. One that came
 * there after an order would bring the bought bottles back. So an order waits for those under way,
 * and whatever changes meanwhile waits for the order, also at a store to which she has gone on.
 */
class CartPosts {
  private readonly underWay = new Set<Promise<unknown>>()
  /** By store. */
  private waiting?: Map<string, Change>
  private count = 0
  /** By store, what was sent last, and the last place in the row that the backend has answered. */
  private readonly newest = new Map<string, Change>()
  private readonly answered = new Map<string, number>()

  send(storeId: string, { actions, items }: Change): void {
    if (this.waiting) {
      const before = this.waiting.get(storeId)?.actions ?? []
      this.waiting.set(storeId, { actions: [...before, ...actions], items })
      return
    }
    const sent = unheard(orvix().cartSync.update(storeId, actions, items))
    this.underWay.add(sent)
    unheard(sent.finally(() => this.underWay.delete(sent)))
    this.newest.set(storeId, { actions: [], items })
    unheard(this.keepOrder(storeId, sent))
  }

  /** One that a later one has overtaken has put back the cart of before. */
  private async keepOrder(storeId: string, sent: Promise<unknown>): Promise<void> {
    const place = ++this.count
    await sent
    if (place > (this.answered.get(storeId) ?? 0)) this.answered.set(storeId, place)
    else this.send(storeId, this.newest.get(storeId)!)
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
    const { items = [] } = this.newest.get(storeId) ?? {}
    this.newest.set(storeId, { actions: [], items: without(bought, items) })
    this.answered.set(storeId, ++this.count)
    for (const [id, { actions, items }] of waiting)
      this.send(id, { actions, items: sameId(id, storeId) ? without(bought, items) : items })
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

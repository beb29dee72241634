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

  send(storeId: string, { actions, items }: Change): void {
    if (this.waiting) {
      const before = this.waiting.get(storeId)?.actions ?? []
      this.waiting.set(storeId, { actions: [...before, ...actions], items })
      return
    }
    const sent = unheard(orvix().cartSync.update(storeId, actions, items))
    this.underWay.add(sent)
    unheard(sent.finally(() => this.underWay.delete(sent)))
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

  /** What waits holds a whole cart, also what was bought from it. */
  resume(bought: readonly OrderLine[] = []): void {
    const waiting = this.waiting ?? []
    this.waiting = undefined
    for (const [storeId, { actions, items }] of waiting) {
      const gone = bought.filter(({ product }) => sameId(product.merchant_id, storeId))
      const rest = items.map(item => ({ ...item, quantity: item.quantity - unitsOf(item, gone) }))
      this.send(storeId, { actions, items: rest.filter(({ quantity }) => quantity > 0) })
    }
  }
}

function unitsOf({ option_id }: CartSyncItem, lines: readonly OrderLine[]): number {
  return lines.find(({ product }) => sameId(product.option_id, option_id))?.product.quantity ?? 0
}

export const cartPosts = new CartPosts()

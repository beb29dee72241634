import type { ProductRecord } from '../client/records/product'
import { announceChange } from '../tools/changes'
import { sameOption } from './cart-item'

/** What is answered by then needs no sign, in ms. */
const QUICK = 150
/** A cart that takes longer may never come, in ms. */
const PATIENCE = 15_000

/**
 * What the cart has been asked to change for so long that shoppers would tap again. It is for the eye
 * alone: what is asked for stays so, whatever shows.
 */
export class SlowChanges {
  private readonly open = new Set<{ product: ProductRecord; isSlow: boolean }>()

  has(product: ProductRecord): boolean {
    for (const change of this.open)
      if (change.isSlow && sameOption(change.product, product)) return true
    return false
  }

  /** Gives what to call once the cart has answered. A coupon or a store is no product: none shows it. */
  add(subject: unknown): () => void {
    const product = { ...(subject as ProductRecord) }
    // What follows a slow change goes on with its sign.
    const change = { product, isSlow: this.has(product) }
    this.open.add(change)
    const end = () => {
      clearTimeout(timer)
      this.open.delete(change)
      announceChange()
    }
    let timer = setTimeout(() => {
      change.isSlow = true
      announceChange()
      timer = setTimeout(end, PATIENCE)
    }, QUICK)
    return end
  }
}

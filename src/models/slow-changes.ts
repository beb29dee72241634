import type { ProductRecord } from '../client/records/product'
import { announceChange } from '../tools/changes'
import { sameOption } from './cart-item'

/** In ms: a change that takes longer is shown as busy, or shoppers would tap again. */
const QUICK = 150
/** Timeout in ms: a page whose cart never loads would stay busy for ever. */
const PATIENCE = 15_000

/** Changes of the cart that take long, so that buttons can show it. The changes themselves go on. */
export class SlowChanges {
  private readonly pending = new Set<{ product: ProductRecord; isSlow: boolean }>()

  has(product: ProductRecord): boolean {
    for (const change of this.pending)
      if (change.isSlow && sameOption(change.product, product)) return true
    return false
  }

  /**
   * Returns a function to call when the cart has answered. `subject` may also be a coupon or a store: then
   * no button shows it.
   */
  add(subject: unknown): () => void {
    const product = { ...(subject as ProductRecord) }
    // After a slow change of the same product its button stays busy, without a flicker.
    const change = { product, isSlow: this.has(product) }
    this.pending.add(change)
    const end = () => {
      clearTimeout(timer)
      this.pending.delete(change)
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

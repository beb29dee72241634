import type { ProductRecord } from '../client/records/product'
import { announceChange } from '../tools/changes'
import { sameOption } from './cart-item'

/** In ms: if a change takes longer, its button looks busy. Otherwise shoppers would tap again. */
const BUSY_AFTER_MS = 150
/** Timeout in ms: without it, a button would look busy for ever on a page whose cart never loads. */
const BUSY_TIMEOUT_MS = 15_000

/** Knows which changes of the cart take long, so that their buttons can show it. */
export class SlowCartChanges {
  private readonly pending = new Set<{ product: ProductRecord; isSlow: boolean }>()

  /** Whether a change of this product's quantity in the cart has been pending for long. */
  has(product: ProductRecord): boolean {
    for (const change of this.pending)
      if (change.isSlow && sameOption(change.product, product)) return true
    return false
  }

  /**
   * Starts to measure how long a change takes. Returns a function to call at its end.
   *
   * `subject` is what changes, like a product or a coupon. Only products have buttons that look busy.
   */
  track(subject: unknown): () => void {
    const product = { ...(subject as ProductRecord) }
    // If an earlier change of the product is still slow, the button stays busy without a flicker.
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
      timer = setTimeout(end, BUSY_TIMEOUT_MS)
    }, BUSY_AFTER_MS)
    return end
  }
}

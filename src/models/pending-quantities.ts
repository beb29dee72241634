import type { ProductRecord } from '../client/records/product'
import { sameOption } from './cart-item'

/** In ms: after its answer the cart's owner takes no longer than this to make or refuse a change. */
const DONE_WITHIN = 2_000
/** In ms: the owner's page may still have to load, and then the stored cart. */
const ANSWERED_WITHIN = 15_000

interface PendingOption {
  product: ProductRecord
  /** The oldest request first. */
  requests: { quantity: number }[]
  timer?: ReturnType<typeof setTimeout>
}

/**
 * Quantities that were requested, but that the cart doesn't show yet. The next tap counts from them: two
 * quick taps on "+" make 2 bottles, although the cart still shows none at the second tap.
 */
export class PendingQuantities {
  private options: PendingOption[] = []

  latest(product: ProductRecord): number | undefined {
    return this.find(product)?.requests.at(-1)?.quantity
  }

  /**
   * Returns a function to call when the cart's owner has answered. After `isDone` the cart's own quantity
   * counts again, otherwise a little later, because the owner may still make the change.
   */
  add(product: ProductRecord, quantity: number): (isDone: boolean) => void {
    const request = { quantity }
    const option = this.find(product) ?? { product: { ...product }, requests: [] }
    option.requests.push(request)
    if (option.requests.length === 1) {
      this.options.push(option)
      this.forgetLater(option)
    }
    return isDone => {
      const place = option.requests.indexOf(request)
      if (place < 0) return
      if (!isDone) return this.forgetLater(option, DONE_WITHIN)
      option.requests.splice(0, place + 1)
      this.forgetLater(option)
    }
  }

  /**
   * To call when the cart has changed. A quantity that it shows now fulfils only the oldest request: it may
   * equal a later one by chance.
   */
  cartChanged(quantityOf: (product: ProductRecord) => number): void {
    for (const option of this.options) {
      if (quantityOf(option.product) !== option.requests[0]?.quantity) continue
      option.requests.shift()
      this.forgetLater(option)
    }
  }

  clear(): void {
    this.options = []
  }

  private find(product: ProductRecord): PendingOption | undefined {
    return this.options.find(option => sameOption(option.product, product))
  }

  /** The owner may refuse a quantity or reduce it: after a while only the cart's own quantity counts. */
  private forgetLater(option: PendingOption, ms = ANSWERED_WITHIN): void {
    clearTimeout(option.timer)
    const forget = () => {
      this.options = this.options.filter(other => other !== option)
    }
    if (option.requests.length) option.timer = setTimeout(forget, ms)
    else forget()
  }
}

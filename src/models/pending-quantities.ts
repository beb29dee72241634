import type { ProductRecord } from '../client/records/product'
import { sameOption } from './cart-item'

/** Timeout in ms for a change after an answer that doesn't say whether the change was made. */
const ACCEPTED_CHANGE_TIMEOUT_MS = 2_000
/** Timeout in ms for the cart service's answer: long, because that service's frame may still be loading. */
const ANSWER_TIMEOUT_MS = 15_000

/** A product's option, with the quantities that were requested for it. */
interface RequestedOption {
  product: ProductRecord
  /** The oldest request first. */
  requests: { quantity: number }[]
  timer?: ReturnType<typeof setTimeout>
}

/**
 * Remembers quantities that were requested, but that the cart doesn't show yet. The next tap counts from them:
 * two quick taps on "+" make 2 bottles, although the cart still shows none at the second tap.
 */
export class PendingQuantities {
  private requestedOptions: RequestedOption[] = []

  /** The quantity that was requested last; undefined if the cart shows it already. */
  latest(product: ProductRecord): number | undefined {
    return this.find(product)?.requests.at(-1)?.quantity
  }

  /**
   * Remembers a requested quantity. Returns a function to call with the cart service's answer: whether the
   * change was made or refused. If not, it may still follow, and the quantity is remembered a little longer.
   */
  rememberQuantity(product: ProductRecord, quantity: number): (isDone: boolean) => void {
    const request = { quantity }
    const option = this.find(product) ?? { product: { ...product }, requests: [] }
    option.requests.push(request)
    if (option.requests.length === 1) {
      this.requestedOptions.push(option)
      this.scheduleRemoval(option)
    }
    return isDone => {
      const index = option.requests.indexOf(request)
      if (index < 0) return
      if (!isDone) return this.scheduleRemoval(option, ACCEPTED_CHANGE_TIMEOUT_MS)
      option.requests.splice(0, index + 1)
      this.scheduleRemoval(option)
    }
  }

  /**
   * To call when the cart has changed. Forgets the oldest request for an option if the cart now has the
   * requested quantity.
   */
  removeFulfilled(quantityOf: (product: ProductRecord) => number): void {
    for (const option of this.requestedOptions) {
      if (quantityOf(option.product) !== option.requests[0]?.quantity) continue
      option.requests.shift()
      this.scheduleRemoval(option)
    }
  }

  clear(): void {
    this.requestedOptions = []
  }

  private find(product: ProductRecord): RequestedOption | undefined {
    return this.requestedOptions.find(option => sameOption(option.product, product))
  }

  /**
   * Starts the time after which the option's requests are forgotten, because the cart service may have refused
   * them. An option without requests is forgotten at once.
   */
  private scheduleRemoval(option: RequestedOption, ms = ANSWER_TIMEOUT_MS): void {
    clearTimeout(option.timer)
    const forget = () => {
      this.requestedOptions = this.requestedOptions.filter(other => other !== option)
    }
    if (option.requests.length) option.timer = setTimeout(forget, ms)
    else forget()
  }
}

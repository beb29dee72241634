import type { ProductRecord } from '../client/records/product'
import { sameOption } from './cart-item'

/** By then the cart's owner has done what it was asked, or refused it. */
export const ANSWERED_WITHIN = 2_000

interface AskedOption {
  product: ProductRecord
  /** The oldest first. */
  totals: { total: number }[]
  timer?: ReturnType<typeof setTimeout>
}

/** What the cart shall hold of each option, as far as it was asked for and does not show yet. */
export class AskedTotals {
  #options: AskedOption[] = []

  latest(product: ProductRecord): number | undefined {
    return this.#of(product)?.totals.at(-1)?.total
  }

  /** Gives what to call once the cart's owner has answered: from then on the cart itself counts. */
  add(product: ProductRecord, total: number): () => void {
    const asked = { total }
    const option = this.#of(product) ?? { product: { ...product }, totals: [] }
    option.totals.push(asked)
    if (option.totals.length === 1) {
      this.#options.push(option)
      this.#wait(option)
    }
    return () => {
      const place = option.totals.indexOf(asked)
      if (place < 0) return
      option.totals.splice(0, place + 1)
      this.#wait(option)
    }
  }

  /**
   * Takes in a new content of the cart. It may come of an earlier change and show a later total by
   * chance, so it stands for the oldest one only.
   */
  shown(quantityOf: (product: ProductRecord) => number): void {
    for (const option of this.#options) {
      if (quantityOf(option.product) !== option.totals[0]?.total) continue
      option.totals.shift()
      this.#wait(option)
    }
  }

  clear(): void {
    this.#options = []
  }

  #of(product: ProductRecord): AskedOption | undefined {
    return this.#options.find(option => sameOption(option.product, product))
  }

  /** The owner may refuse a total or make less of it. After a while only the cart itself counts. */
  #wait(option: AskedOption): void {
    clearTimeout(option.timer)
    const forget = () => {
      this.#options = this.#options.filter(other => other !== option)
    }
    if (option.totals.length) option.timer = setTimeout(forget, ANSWERED_WITHIN)
    else forget()
  }
}

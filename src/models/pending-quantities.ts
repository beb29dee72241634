import type { ProductRecord } from '../client/records/product'
import { sameOption } from './cart-item'

/** An owner that has heard a question has done by then what it was asked, or refused it. */
const DONE_WITHIN = 2_000
/** Its page may still have to load, and then to fetch what the shopper left in the cart. */
const HEARD_WITHIN = 15_000

interface AskedOption {
  product: ProductRecord
  /** The oldest first. */
  totals: { total: number }[]
  timer?: ReturnType<typeof setTimeout>
}

/** What the cart shall hold of each option, as far as it was asked for and does not show yet. */
export class PendingQuantities {
  private options: AskedOption[] = []

  latest(product: ProductRecord): number | undefined {
    return this.of(product)?.totals.at(-1)?.total
  }

  /**
   * Gives what to call once the cart's owner has answered: from then on the cart itself counts, or a
   * little later where it has not been changed yet.
   */
  add(product: ProductRecord, total: number): (isDone: boolean) => void {
    const asked = { total }
    const option = this.of(product) ?? { product: { ...product }, totals: [] }
    option.totals.push(asked)
    if (option.totals.length === 1) {
      this.options.push(option)
      this.wait(option)
    }
    return isDone => {
      const place = option.totals.indexOf(asked)
      if (place < 0) return
      if (!isDone) return this.wait(option, DONE_WITHIN)
      option.totals.splice(0, place + 1)
      this.wait(option)
    }
  }

  /**
   * Takes in a new content of the cart. It may come of an earlier change and show a later total by
   * chance, so it stands for the oldest one only.
   */
  shown(quantityOf: (product: ProductRecord) => number): void {
    for (const option of this.options) {
      if (quantityOf(option.product) !== option.totals[0]?.total) continue
      option.totals.shift()
      this.wait(option)
    }
  }

  clear(): void {
    this.options = []
  }

  private of(product: ProductRecord): AskedOption | undefined {
    return this.options.find(option => sameOption(option.product, product))
  }

  /** The owner may refuse a total or make less of it. After a while only the cart itself counts. */
  private wait(option: AskedOption, ms = HEARD_WITHIN): void {
    clearTimeout(option.timer)
    const forget = () => {
      this.options = this.options.filter(other => other !== option)
    }
    if (option.totals.length) option.timer = setTimeout(forget, ms)
    else forget()
  }
}

import { type ApiResult, succeeded } from '../../client/api-result'
import type { PriceDescriptor } from '../../client/records/order'
import { logIfBug } from '../../tools/bugs'
import { latestOnly } from '../../tools/latest-only'
import type { OrderForm } from './order-form'

/** What an order costs, as the store said last; only the answer to the newest question counts. */
export class Bill {
  /** Those of the last good answer, until there is another one. */
  priceDescriptors: PriceDescriptor[] = []
  /** What has been asked about last, and what the lines are for. */
  private asked?: string
  private billed?: string
  private readonly questions = latestOnly()

  constructor(private readonly form: OrderForm) {}

  get total(): PriceDescriptor | undefined {
    return this.priceDescriptors.find(({ key }) => key === 'total_amount')
  }

  /** Whether it is for what would be ordered now. */
  get isCurrent(): boolean {
    return this.billed === this.form.billKey
  }

  get isRequested(): boolean {
    return this.asked !== undefined
  }

  /** Whether something has changed since the last question. */
  get isOutdated(): boolean {
    return this.isRequested && this.asked !== this.form.billKey
  }

  /** What is still to come is no longer wanted. */
  cancelPending() {
    this.asked = undefined
    this.questions()
  }

  /** Tells how it went; nothing, when that is no longer of interest. */
  async load(): Promise<{ refusal?: ApiResult; isGood: boolean } | undefined> {
    const { form } = this
    const isLatest = this.questions()
    const { billKey } = form
    this.asked = billKey
    const answer = await form.getTotals().catch(logIfBug)
    if (!isLatest()) return undefined
    if (!succeeded(answer)) return { refusal: answer, isGood: false }
    const { price_descriptors = [] } = answer?.data ?? {}
    if (!price_descriptors?.length) return { isGood: false }
    this.billed = billKey
    this.priceDescriptors = price_descriptors
    return { isGood: true }
  }
}

import { type ApiResult, succeeded } from '../../client/api-result'
import type { PriceDescriptor } from '../../client/records/order'
import { logIfBug } from '../../tools/bugs'
import { latest } from '../../tools/latest'
import type { OrderForm } from './order-form'

/** What an order costs, as the store said last; only the answer to the newest question counts. */
export class Bill {
  /** Those of the last good answer, until there is another one. */
  priceDescriptors: PriceDescriptor[] = []
  /** What has been asked about last, and what the lines are for. */
  private asked?: string
  private billed?: string
  private readonly questions = latest()

  constructor(private readonly form: OrderForm) {}

  get total(): PriceDescriptor | undefined {
    return this.priceDescriptors.find(({ key }) => key === 'total_amount')
  }

  /** Whether it is for what would be ordered now. */
  get isCurrent(): boolean {
    return this.billed === this.form.subject
  }

  get isAsked(): boolean {
    return this.asked !== undefined
  }

  /** Whether something has changed since the last question. */
  get isOutdated(): boolean {
    return this.isAsked && this.asked !== this.form.subject
  }

  /** What is still to come is no longer wanted. */
  forget() {
    this.asked = undefined
    this.questions()
  }

  /** Tells how it went; nothing, when that is no longer of interest. */
  async ask(): Promise<{ refusal?: ApiResult; isGood: boolean } | undefined> {
    const { form } = this
    const isLatest = this.questions()
    const { subject } = form
    this.asked = subject
    const answer = await form.getTotals().catch(logIfBug)
    if (!isLatest()) return undefined
    if (!succeeded(answer)) return { refusal: answer, isGood: false }
    const { price_descriptors = [] } = answer?.data ?? {}
    if (!price_descriptors?.length) return { isGood: false }
    this.billed = subject
    this.priceDescriptors = price_descriptors
    return { isGood: true }
  }
}

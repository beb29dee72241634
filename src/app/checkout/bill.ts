import { type ApiResult, succeeded } from '../../client/api-result'
import type { PriceDescriptor } from '../../client/records/order'
import { logIfBug } from '../../tools/bugs'
import { LatestOnly } from '../../tools/latest-only'
import type { OrderForm } from './order-form'

/** The lines that tell the shopper what the order costs. Only the answer to the newest request counts. */
export class Bill {
  /** The lines of the last successful bill. They stay while a new bill is loading. */
  priceDescriptors: PriceDescriptor[] = []
  /** The `billKey` of the order for which a bill was requested last: a text that changes with the order. */
  private requestedInputs?: string
  /** The `billKey` of the order to which the lines belong. */
  private shownInputs?: string
  private readonly requests = new LatestOnly()

  constructor(private readonly form: OrderForm) {}

  get totalLine(): PriceDescriptor | undefined {
    return this.priceDescriptors.find(({ key }) => key === 'total_amount')
  }

  /** Whether the lines are those of the order as it is now. */
  get isCurrent(): boolean {
    return this.shownInputs === this.form.billInputs
  }

  get isRequested(): boolean {
    return this.requestedInputs !== undefined
  }

  /** Whether the order has changed since the last request. */
  get isRequestOutdated(): boolean {
    return this.isRequested && this.requestedInputs !== this.form.billInputs
  }

  /** Ignores the answer that is still on its way. The lines stay. */
  cancelPending() {
    this.requestedInputs = undefined
    this.requests.ignorePending()
  }

  /**
   * Requests a new bill. `hasBill` says whether the bill has come. If not, `refusal` is the backend's answer,
   * if there was any. Returns undefined if a later request has replaced this one.
   */
  async load(): Promise<{ refusal?: ApiResult; hasBill: boolean } | undefined> {
    const { form } = this
    const isLatest = this.requests.start()
    const { billInputs } = form
    this.requestedInputs = billInputs
    const answer = await form.getTotals().catch(logIfBug)
    if (!isLatest()) return undefined
    if (!succeeded(answer)) return { refusal: answer, hasBill: false }
    const { price_descriptors = [] } = answer?.data ?? {}
    if (!price_descriptors?.length) return { hasBill: false }
    this.shownInputs = billInputs
    this.priceDescriptors = price_descriptors
    return { hasBill: true }
  }
}

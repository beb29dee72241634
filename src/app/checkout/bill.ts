import { type ApiResult, succeeded } from '../../client/api-result'
import type { PriceDescriptor } from '../../client/records/order'
import { logIfBug } from '../../tools/bugs'
import { LatestOnly } from '../../tools/latest-only'
import type { OrderForm } from './order-form'

/**
 * What the order costs, line by line, as the backend has calculated it. Each change of the order needs a new
 * bill.
 */
export class Bill {
  /** The lines of the bill, like the tax and the total. They stay while a new bill is loading. */
  priceDescriptors: PriceDescriptor[] = []
  /** `form.billInputs`, all that the bill depends on, as it was at the last request for a bill. */
  private inputsOfRequest?: string
  /** `form.billInputs` as it was at the request that brought the lines on the screen. */
  private inputsOfBill?: string
  private isLoading = false
  private readonly latestRequest = new LatestOnly()

  constructor(private readonly form: OrderForm) {}

  get totalLine(): PriceDescriptor | undefined {
    return this.priceDescriptors.find(({ key }) => key === 'total_amount')
  }

  /** Whether the lines on the screen belong to the order as it is now. */
  get isCurrent(): boolean {
    return this.inputsOfBill === this.form.billInputs
  }

  get isRequested(): boolean {
    return this.inputsOfRequest !== undefined
  }

  /** Whether the order has changed since the last request for a bill. */
  get isRequestOutdated(): boolean {
    return this.isRequested && this.inputsOfRequest !== this.form.billInputs
  }

  /** Whether the lines on the screen are outdated, and a new bill is on its way or about to be requested. */
  get isAwaited(): boolean {
    return !this.isCurrent && (this.isLoading || !this.isRequested || this.isRequestOutdated)
  }

  /** Ignores the bill that is still on its way. The lines of the last bill stay on the screen. */
  cancelPending() {
    this.inputsOfRequest = undefined
    this.latestRequest.ignorePending()
  }

  /**
   * Requests a new bill. `hasBill` tells whether the bill has come. If the backend has refused, `refusal` is
   * its answer.
   *
   * Returns undefined if a later request has replaced this one.
   */
  async load(): Promise<{ refusal?: ApiResult; hasBill: boolean } | undefined> {
    const { form } = this
    const isLatest = this.latestRequest.start()
    const { billInputs } = form
    this.inputsOfRequest = billInputs
    this.isLoading = true
    const answer = await form.getTotals().catch(logIfBug)
    if (!isLatest()) return undefined
    this.isLoading = false
    if (!succeeded(answer)) return { refusal: answer, hasBill: false }
    const { price_descriptors = [] } = answer?.data ?? {}
    if (!price_descriptors?.length) return { hasBill: false }
    this.inputsOfBill = billInputs
    this.priceDescriptors = price_descriptors
    return { hasBill: true }
  }
}

import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { API_ERROR, type ApiResult, apiCodeMatch } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import { messages } from '../../common/message-service'
import { type PlacementState, placement } from '../../models/placement'
import { phoneDigits } from '../../pieces/field-rules'
import { firstMissingText } from '../../shopper/checkout/payment-answers'
import { announceChange } from '../../tools/changes'
import { inBackground } from '../../tools/in-background'
import { isBlank } from '../../tools/is-blank'
import { withTimeout } from '../../tools/with-timeout'
import type { Bill } from './bill'
import type { OrderForm } from './order-form'
import { chosenTime } from './order-times'
import { placeOrder } from './place-order'
import { refreshLines } from './refresh-lines'
import { trackCheckoutProblem } from './track-checkout-problem'

const UNAPPLIED_CODE =
  'You have an unapplied Promo Code. In order to apply it, press the Apply button.'
const NO_CARRIER =
  'The store has no way to ship this order to you. Please choose another order type or address.'
const NOT_SAVED =
  'Your last change has not been saved. Please look at your order again before you place it.'
const HAS_CHANGED =
  'Your order or its total has changed. Please look at it again before you place it.'
const LEFT_TOO_EARLY =
  'Your order has not been placed: you left the payment before it could go to the store.'
/** A refusal is told without what is new, when that is slow to come. */
const NEWS_WITHIN = 5_000

/** The visit to the checkout in which an order is placed. */
interface Visit {
  readonly form: OrderForm
  readonly bill: Bill
  /** Why this can't be ordered. */
  readonly checkoutError: string
  readonly isOver: boolean
  leave(): void
  /** Takes back a warning whose ways out would no longer change anything. */
  takeBackWarning(): void
  /** The times that were offered are over. */
  forgetPlan(): void
  /** Until what shows is what would be ordered now. */
  settled(): Promise<void>
  /** The same, with a bill that has not been asked for yet. */
  billedAnew(): Promise<void>
}

/** The way from a tap on "Place Order" to the store, for an order that is as it shows. */
export class Placing {
  /** From the first try to order on, the screen marks what is missing. */
  formSubmitted = false
  /** From the tap to its answer. */
  isPlacing = false
  /** On its way to the store. Nothing can be changed any more. */
  isSent = false

  constructor(private readonly visit: Visit) {}

  /** What became of the last order at this store, also of one that an earlier page has sent. */
  get state(): PlacementState {
    const { customer, cart } = this.visit.form
    return placement().state(customer.id ?? '', cart.merchantId)
  }

  get isBusy(): boolean {
    return this.isPlacing || ['under way', 'elsewhere'].includes(this.state)
  }

  /** A notice that a new bill does not answer: she is still to look at her order again. */
  get mustBeReviewed(): boolean {
    return this.visit.form.notice === HAS_CHANGED
  }

  /** An order that is on its way lacks nothing, also when its shopper has signed out since. */
  get marksMissing(): boolean {
    return this.formSubmitted && !this.isBusy
  }

  /** Orders what shows, once: `again` only when the shopper has said so after a lost answer. */
  async place(again = false) {
    const { visit } = this
    const { form } = visit
    if (this.isBusy || visit.isOver) return
    this.formSubmitted = true
    form.notice = ''
    if (this.isIncomplete()) return
    this.isPlacing = true
    try {
      if (!(await this.isAsShown()) || !(await this.isPaidOnPhone())) {
        if (visit.isOver && !form.cart.isCartEmpty()) inBackground(messages().alert(LEFT_TOO_EARLY))
        return
      }
      this.isSent = true
      visit.takeBackWarning()
      await placeOrder(form, visit.bill.priceDescriptors, again)
      visit.leave()
    } catch (failure) {
      await this.takeRefusal(failure)
    } finally {
      this.isPlacing = false
      announceChange()
    }
  }

  private async takeRefusal(failure: unknown) {
    const { visit } = this
    const { form } = visit
    const { result } = Object(failure) as Partial<ApiResult>
    this.isSent = false
    await withTimeout(NEWS_WITHIN, this.catchUp(result))
    form.notice = failureText(failure)
    trackCheckoutProblem(form.notice)
    const isUnknown = apiCodeMatch(result, API_ERROR.authorizationError)
    if (isUnknown) form.shell.reloadShopper()
    // This screen has gone, or will: she must not go away believing that the store has the order.
    if (isUnknown || visit.isOver) inBackground(messages().alert(form.notice))
  }

  /**
   * After a refusal the chosen time is over, or a price is another: the next order would be refused as
   * well. What is new shows together with the refusal, whose words would go with the next bill.
   */
  private async catchUp(result?: ApiResult['result']) {
    const { visit } = this
    if (apiCodeMatch(result, API_ERROR.noDeliveryAttThisTime)) visit.forgetPlan()
    if (apiCodeMatch(result, API_ERROR.invalidTransaction)) await this.refreshPrices()
    else await visit.settled()
  }

  /**
   * Waits for a bill of this moment: prices change, and store credit may have been spent on another
   * device. What is not as it was when she tapped is for her to see first.
   */
  private async isAsShown(): Promise<boolean> {
    const { shown, visit } = this
    const { form, bill } = visit
    const { billKey } = form
    if (!(await form.shell.customers.waitUntilSaved())) {
      form.notice = NOT_SAVED
      return false
    }
    await visit.billedAnew()
    if (visit.isOver || visit.checkoutError || this.isIncomplete()) return false
    if (bill.isCurrent && this.shown === shown) return true
    // The same costs something else: an old price in the cart would be refused with the next tap.
    if (form.billKey === billKey) await withTimeout(NEWS_WITHIN, this.refreshPrices())
    form.notice ||= HAS_CHANGED
    return false
  }

  /** The phone's wallet asks her by itself. While she looked at it, her order may have changed. */
  private async isPaidOnPhone(): Promise<boolean> {
    const { form, bill } = this.visit
    if (form.customer.cardChoice?.val !== 'applePay') return true
    await form.shell.payments?.payWithApple?.(form.customer, bill.total!)
    return this.isAsShown()
  }

  private async refreshPrices() {
    await refreshLines(this.visit.form.shell)
    await this.visit.settled()
  }

  /** All that she agrees to with her tap. */
  private get shown(): string {
    const { form, bill } = this.visit
    const { phone_number, cardChoice, billing_address } = form.customer
    return JSON.stringify([
      form.billKey,
      bill.total?.value,
      [chosenTime(form.cart), form.scheduleTime],
      // The account may write a number in another way than she has typed it.
      [phoneDigits(phone_number ?? ''), cardChoice?.val, billing_address?.street_address],
    ])
  }

  private isIncomplete(): boolean {
    const { form } = this.visit
    const missing = firstMissingText(form.answers)
    const reason =
      missing || (form.coupon.isOnlyTyped && UNAPPLIED_CODE) || (this.hasNoCarrier && NO_CARRIER)
    if (!reason) return false
    // What is missing is marked in its row.
    if (!missing) form.notice = reason
    tracker().trackException(reason)
    return true
  }

  private get hasNoCarrier(): boolean {
    const { form, bill } = this.visit
    return form.cart.isShipping() && bill.isCurrent && isBlank(form.cart.order.shippingOptions)
  }
}

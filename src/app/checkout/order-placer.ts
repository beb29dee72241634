import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { API_ERROR, type ApiResult, apiCodeMatch } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import { messages } from '../../common/message-service'
import type { OrderingState } from '../../models/last-order-texts'
import { orderPlacement } from '../../models/order-placement'
import { phoneDigits } from '../../pieces/field-rules'
import { getMissingAnswerMessage } from '../../shopper/checkout/checkout-form-answers'
import { announceChange } from '../../tools/changes'
import { inBackground } from '../../tools/in-background'
import { isBlank } from '../../tools/is-blank'
import type { PublicText } from '../../tools/public-text'
import { waitAtMost } from '../../tools/wait-at-most'
import type { Bill } from './bill'
import type { MissingPickUpTime } from './missing-pick-up-time'
import type { OrderForm } from './order-form'
import { chosenTime } from './order-times'
import { placeOrder } from './place-order'
import { reloadPrices } from './reload-prices'
import { trackCheckoutProblem } from './track-checkout-problem'

const UNAPPLIED_PROMO_CODE =
  'You have an unapplied Promo Code. In order to apply it, press the Apply button.'
const NO_CARRIER =
  'The store has no way to ship this order to you. Please choose another order type or address.'
const NOT_SAVED =
  'Your last change has not been saved. Please look at your order again before you place it.'
const HAS_CHANGED =
  'Your order or its total has changed. Please look at it again before you place it.'
const LEFT_TOO_EARLY =
  'Your order has not been placed: you left the payment before it could go to the store.'
/**
 * If an order was refused or has changed, new prices and times are loaded before a message says so. The
 * message waits no longer than this.
 */
const REFRESH_TIMEOUT_MS = 5_000

/** The part of `Checkout` that an `OrderPlacer` needs. */
interface CheckoutForPlacer {
  readonly form: OrderForm
  readonly bill: Bill
  /** Why the order can't be placed; empty if it can. */
  readonly checkoutError: string
  /** Why the order can't be picked up. The screen shows the reason as long as it holds. */
  readonly missingTime?: MissingPickUpTime
  readonly hasShopperLeft: boolean
  leave(): void
  /**
   * Closes the warning that is open, if any. Its buttons would change the order, which is already on its way
   * to the store.
   */
  closeWarning(): void
  markTimesOutdated(): void
  /** Resolves when the bill for the order's last change has loaded. */
  waitForCurrentBill(): Promise<void>
  /** Like `waitForCurrentBill`, but always requests a new bill. */
  waitForNewBill(): Promise<void>
}

/**
 * Places an order after a tap on "Place Order", but only the order that the shopper has seen: if something in
 * the order or its total has changed by then, a notice asks the shopper to look at the order again.
 */
export class OrderPlacer {
  /** The shopper has tapped "Place Order" at least once, even if no order was sent. */
  formSubmitted = false
  /** True from the tap on "Place Order" until the order is placed, refused or held back. */
  isPlacing = false
  /** The order is on its way to the store, and can't be changed any more. */
  isSent = false

  constructor(private readonly checkout: CheckoutForPlacer) {}

  /**
   * The state of the shopper's last order at this store, even if it was placed before a reload of the page.
   */
  get orderingState(): OrderingState {
    const { customer, cart } = this.checkout.form
    return orderPlacement().getOrderingState(customer.id ?? '', cart.merchantId)
  }

  /** Whether an order is on its way to the store, from this tab or from another one. */
  get isBusy(): boolean {
    return this.isPlacing || ['under way', 'in another tab'].includes(this.orderingState)
  }

  /** Whether the notice above the form asks the shopper to look at the changed order again. */
  get asksToLookAgain(): boolean {
    return this.checkout.form.notice === HAS_CHANGED
  }

  /**
   * Whether the screen marks the rows that the shopper still has to fill in. No row is marked while an order
   * is being placed: if the shopper signs out meanwhile, every row is empty.
   */
  get shouldMarkMissingRows(): boolean {
    return this.formSubmitted && !this.isBusy
  }

  /**
   * Places the order. With `again`, places another order although the store may already have the last one,
   * whose answer was lost. Only the shopper can decide that.
   */
  async place(again = false) {
    const { checkout } = this
    const { form } = checkout
    if (this.isBusy || checkout.hasShopperLeft) return
    this.formSubmitted = true
    form.notice = ''
    if (this.reportIfIncomplete()) return
    this.isPlacing = true
    try {
      if (!(await this.checkAgainstNewBill()) || !(await this.confirmApplePay())) {
        if (checkout.hasShopperLeft && !form.cart.isCartEmpty())
          inBackground(messages().alert(LEFT_TOO_EARLY))
        return
      }
      this.isSent = true
      checkout.closeWarning()
      await placeOrder(form, checkout.bill.priceDescriptors, again)
      checkout.leave()
    } catch (failure) {
      await this.showRefusal(failure)
    } finally {
      this.isPlacing = false
      announceChange()
    }
  }

  private async showRefusal(failure: unknown) {
    const { checkout } = this
    const { form } = checkout
    const { result } = Object(failure) as Partial<ApiResult>
    this.isSent = false
    await waitAtMost(REFRESH_TIMEOUT_MS, this.refreshAfterRefusal(result))
    form.notice = failureText(failure)
    trackCheckoutProblem(failure)
    const isSignedOut = apiCodeMatch(result, API_ERROR.authorizationError)
    if (isSignedOut) form.flow.reloadShopper()
    // A shopper who has left the checkout, or was signed out, doesn't see the notice in the form. Without an
    // alert, they would believe that the store has the order.
    if (isSignedOut || checkout.hasShopperLeft) inBackground(messages().alert(form.notice))
  }

  /**
   * After a refusal, loads the account and new times or prices: with the old ones, the store would refuse the next
   * order, too.
   *
   * Also waits for the new bill. A bill that comes later would remove the notice about the refusal.
   */
  private async refreshAfterRefusal(result?: ApiResult['result']) {
    const { checkout } = this
    if (result !== undefined) await checkout.form.flow.reloadAccount()
    if (apiCodeMatch(result, API_ERROR.noDeliveryAttThisTime)) checkout.markTimesOutdated()
    if (apiCodeMatch(result, API_ERROR.invalidTransaction)) await this.refreshPrices()
    else await checkout.waitForCurrentBill()
  }

  /**
   * Requests a new bill, because prices may have risen, and another device may have spent the shopper's
   * credit.
   *
   * Returns whether the order and its total are still what the shopper saw when tapping "Place Order". If
   * not, a notice says why.
   */
  private async checkAgainstNewBill(): Promise<boolean> {
    const { orderSnapshot, checkout } = this
    const { form, bill } = checkout
    const { billInputs } = form
    if (!(await form.flow.customerService.waitUntilSaved())) {
      form.notice = NOT_SAVED
      return false
    }
    await checkout.waitForNewBill()
    if (checkout.hasShopperLeft || checkout.checkoutError || this.reportIfIncomplete()) return false
    if (checkout.missingTime) {
      tracker().trackException(checkout.missingTime.text as PublicText)
      return false
    }
    if (bill.isCurrent && this.orderSnapshot === orderSnapshot) return true
    // If the order is the same, its total may have changed. The cart then needs the new prices: with the old
    // prices, the store would refuse the next try.
    if (form.billInputs === billInputs) await waitAtMost(REFRESH_TIMEOUT_MS, this.refreshPrices())
    form.notice ||= HAS_CHANGED
    return false
  }

  /**
   * If the shopper pays with Apple Pay, the phone asks for a confirmation. The order may change meanwhile,
   * and is then checked again. Returns whether the order can be placed.
   */
  private async confirmApplePay(): Promise<boolean> {
    const { form, bill } = this.checkout
    if (form.customer.cardChoice?.val !== 'applePay') return true
    await form.flow.cardActions?.addApplePayCard?.(form.customer, bill.totalLine!)
    return this.checkAgainstNewBill()
  }

  private async refreshPrices() {
    await reloadPrices(this.checkout.form.flow)
    await this.checkout.waitForCurrentBill()
  }

  /** Everything that the shopper agrees to with "Place Order", as a text to compare. */
  private get orderSnapshot(): string {
    const { form, bill } = this.checkout
    const { phone_number, cardChoice, billing_address } = form.customer
    return JSON.stringify([
      form.billInputs,
      bill.totalLine?.value,
      [form.cart.isForNow() || chosenTime(form.cart), form.scheduleTime],
      // Only the digits count: the account may format the phone number in another way.
      [phoneDigits(phone_number ?? ''), cardChoice?.val, billing_address?.street_address],
    ])
  }

  /** Returns whether something is missing in the order, and shows the shopper what. */
  private reportIfIncomplete(): boolean {
    const { form } = this.checkout
    const missing = getMissingAnswerMessage(form.formAnswers)
    const reason =
      missing ||
      (form.coupon.hasUnappliedCode && UNAPPLIED_PROMO_CODE) ||
      (this.hasNoCarrier && NO_CARRIER)
    if (!reason) return false
    // The screen marks the rows that are not filled in, so they need no notice.
    if (!missing) form.notice = reason
    tracker().trackException(reason as PublicText)
    return true
  }

  /** Whether the order is to be shipped, and the store offers no way of shipping. */
  private get hasNoCarrier(): boolean {
    const { form, bill } = this.checkout
    return form.cart.isShipping() && bill.isCurrent && isBlank(form.cart.order.shippingOptions)
  }
}

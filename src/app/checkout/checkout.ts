import { API_ERROR, type ApiResult, apiCodeMatch } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import type { Cart } from '../../models/cart'
import { CANNOT_ORDER_TEXTS } from '../../models/last-order-texts'
import { logIfBug } from '../../tools/bugs'
import { announceChange } from '../../tools/changes'
import { LatestOnly } from '../../tools/latest-only'
import { waitAtMost } from '../../tools/wait-at-most'
import { Bill } from './bill'
import type { CheckoutFlow, CheckoutPopups, CheckoutWarning } from './checkout-flow'
import { type MissingPickUpTime, missingPickUpTime } from './missing-pick-up-time'
import { OrderForm } from './order-form'
import { OrderPlacer } from './order-placer'
import { chosenTime, setChosenTime } from './order-times'
import { trackCheckoutProblem } from './track-checkout-problem'
import { createCouponWarning, createDeliveryFeeWarning, createScheduleWarning } from './warnings'

/**
 * How long the request for a bill waits for the list of the store's extras, like a gift bag. If the list
 * comes later and changes the order, another bill is requested.
 */
const EXTRAS_TIMEOUT_MS = 3_000
/**
 * The store's delivery and pick-up times are loaded again after this time, because some of them may have
 * passed.
 */
const OFFERED_TIMES_FRESH_MS = 5 * 60_000
/** Stores open and close at full quarters of an hour, in every time zone. */
const QUARTER_HOUR_MS = 15 * 60_000
/** A longer wait is split into timers of one day: browsers fire a timer of more than 24 days at once. */
const MAX_TIMER_MS = 24 * 60 * 60_000
/**
 * If the order changes while its bill is loading, another bill is requested, but only this many times. An
 * order that still changes after that isn't placed.
 */
const MAX_BILL_REQUESTS = 5

/**
 * One visit to the checkout, without its screen: the form, the bill, and placing the order.
 *
 * The screen reads the plain fields here each time that it is drawn: after each tap and each answer of the backend. As
 * the cart, the shopper's record and their addresses can also change from other windows, it then calls
 * `reactToChanges` first.
 */
export class Checkout {
  readonly form: OrderForm
  readonly bill: Bill
  readonly orderPlacer: OrderPlacer
  /** Why the order can't be placed as it is. Each new request for a bill clears this text. */
  checkoutError = ''
  /** The store does not deliver to the shopper's address. Trying again doesn't help. */
  isOutsideDeliveryArea = false
  /** The store doesn't deliver at the chosen time. */
  needsOtherTime = false
  /** The backend has refused to calculate the bill, and the order's promo code may be the cause. */
  isPromoCodeSuspect = false
  hasShopperLeft = false

  private storeId?: string
  /** The cart and the address for which the store's delivery or pick-up times were loaded last, and when. */
  private timesLoadedFor?: { cart: Cart; addressId?: string; at: number }
  /** Settles when the bill that was requested last has loaded or failed. */
  private pendingBill: Promise<void> = Promise.resolve()
  private closeLastWarning?: () => void
  private redrawTimer?: ReturnType<typeof setTimeout>
  private readonly latestTimesRequest = new LatestOnly()

  constructor(
    private readonly flow: CheckoutFlow,
    private readonly popups: CheckoutPopups,
  ) {
    this.form = new OrderForm(flow, () => this.reactToChanges())
    this.bill = new Bill(this.form)
    this.orderPlacer = new OrderPlacer(this)
  }

  /** The message above the form: why the order can't be placed, or why the last one failed. */
  get shownProblem(): string {
    const { checkoutError, form, orderPlacer } = this
    const { isPlacing, orderingState } = orderPlacer
    if (checkoutError || form.notice) return checkoutError || form.notice
    if (isPlacing) return ''
    return CANNOT_ORDER_TEXTS[orderingState] || (this.missingTime?.text ?? '')
  }

  /** Set if the order can't be picked up, because the store offers no time or its times didn't load. */
  get missingTime(): MissingPickUpTime | undefined {
    return this.bill.isCurrent ? missingPickUpTime(this.form) : undefined
  }

  /**
   * Loads what the checkout shows: the store, its delivery or pick-up times, its extras like a gift bag, and
   * the bill. To be called again after a failure.
   */
  async enter() {
    const { form, flow } = this
    const { merchantId } = form.cart
    this.clearError()
    this.markTimesOutdated()
    // The list of the shopper's cards may have failed to load at the sign-in, so the shopper's data is loaded
    // again.
    if (!form.customer.creditCards?.length) flow.reloadShopper()
    if (this.storeId !== merchantId) {
      this.storeId = merchantId
      form.merchant = undefined
    }
    try {
      form.setMerchant(form.merchant ?? (await flow.getMerchant(merchantId)))
    } catch (failure) {
      this.checkoutError = failureText(failure)
      return
    }
    await this.waitForCurrentBill()
  }

  /**
   * To be called when the shopper leaves the checkout. Answers that come later are ignored, except the answer
   * to an order that was sent.
   */
  leave() {
    this.hasShopperLeft = true
    clearTimeout(this.redrawTimer)
    this.bill.cancelPending()
    this.closeWarning()
  }

  /** Resolves when the bill for the order's last change has loaded or failed. */
  async waitForCurrentBill() {
    this.reactToChanges()
    let awaited: unknown
    for (let count = 0; awaited !== this.pendingBill && count < MAX_BILL_REQUESTS; count++) {
      awaited = this.pendingBill
      await awaited
      this.reactToChanges()
    }
  }

  /**
   * Requests a new bill if the order has changed since the last call. If the cart or the address was
   * replaced, first loads the store's delivery or pick-up times for it.
   *
   * Leads back to the cart if the shopper can't order any more, for example after a sign-out.
   */
  reactToChanges() {
    const { form, flow, timesLoadedFor } = this
    const { cart } = form
    if (
      this.hasShopperLeft ||
      this.orderPlacer.isSent ||
      flow.customerService.signInStatus() === 'unknown'
    )
      return
    if (!flow.customerService.loggedIn() || cart.isCartEmpty()) {
      this.leave()
      return flow.goToCheckout()
    }
    if (flow.hasUnseenItems) {
      this.leave()
      return flow.showUnseenItems?.()
    }
    form.copyAddressNoteToOrder()
    this.redrawWhenPickupIsNow()
    if (!form.merchant) return
    if (this.storeId !== cart.merchantId) return void this.enter()
    const addressId = cart.isPickup() ? undefined : form.customer.default_address?.id
    // `chosen_tip` is an object, even for a tip of 0. It is missing only if the cart is new, or was emptied
    // and filled again.
    if (
      timesLoadedFor?.cart !== cart ||
      timesLoadedFor.addressId !== addressId ||
      !cart.chosen_tip
    ) {
      this.timesLoadedFor = { cart, addressId, at: Date.now() }
      this.pendingBill = this.loadTimesThenBill(cart).catch(failure => {
        logIfBug(failure)
        this.showRefusal()
      })
    } else {
      form.tip?.reportTip(cart.getSubTotal())
      if (this.bill.isRequestOutdated) void this.getTotal()
    }
  }

  /**
   * Draws the screen again at the moment when the chosen pick-up time is so near that it is shown as "Now".
   */
  private redrawWhenPickupIsNow() {
    clearTimeout(this.redrawTimer)
    const { msUntilPickupCountsAsNow } = this.form.cart
    if (msUntilPickupCountsAsNow > 0)
      this.redrawTimer = setTimeout(
        announceChange,
        Math.min(msUntilPickupCountsAsNow, MAX_TIMER_MS),
      )
  }

  /**
   * Loads the delivery or pick-up times and the extras that the store offers, and then the bill, which
   * depends on them.
   */
  private async loadTimesThenBill(cart: Cart) {
    const isLatest = this.latestTimesRequest.start()
    const { form } = this
    this.bill.cancelPending()
    form.resetForNewCart()
    await Promise.all([
      form.orderTimes.load(),
      waitAtMost(EXTRAS_TIMEOUT_MS, form.extras.load(cart)),
    ])
    if (!isLatest()) return
    form.orderTimes.replaceUnofferedTime()
    await this.getTotal()
  }

  /** Makes the next `reactToChanges` load the store's delivery or pick-up times again. */
  markTimesOutdated() {
    this.timesLoadedFor = undefined
  }

  /** Whether the store may have closed since its times were loaded, or the shopper needs one that has come since. */
  private get areTimesOutdated(): boolean {
    if (!this.timesLoadedFor) return false
    const { at } = this.timesLoadedFor
    const [then, now] = [at, Date.now()].map(time => Math.floor(time / QUARTER_HOUR_MS))
    return then !== now || Date.now() - at > OFFERED_TIMES_FRESH_MS || Boolean(this.missingTime)
  }

  /** Like `waitForCurrentBill`, but always requests a new bill, even for the same order. */
  async waitForNewBill() {
    if (this.areTimesOutdated) this.markTimesOutdated()
    // If no bill has been requested, `loadTimesThenBill` is still running, and requests a bill at its end.
    else if (this.bill.isRequested) void this.getTotal()
    await this.waitForCurrentBill()
  }

  /** Requests a new bill, whose total is then in `bill.totalLine`. */
  getTotal(): Promise<void> {
    this.pendingBill = this.updateBill()
    return this.pendingBill
  }

  private async updateBill() {
    // The shopper has gone to another screen, which a warning about this bill would cover.
    if (this.hasShopperLeft) return
    const { form } = this
    this.clearError()
    // A new bill removes the notice above the form. Only the notice that asks the shopper to look at the
    // changed order stays, because they may not have read it yet.
    if (!this.orderPlacer.asksToLookAgain) form.notice = ''
    this.closeWarning()
    // The store may offer other extras, like a gift bag, for a changed order. This bill doesn't wait for
    // them. If they change the order, another bill follows.
    void form.extras.load(form.cart)
    const outcome = await this.bill.load()
    if (!outcome) return
    if (outcome.hasBill) this.applyBillToForm()
    else this.showRefusal(outcome.refusal)
    announceChange()
  }

  private applyBillToForm() {
    const { form } = this
    const { cart, coupon } = form
    // A code that the shopper has typed but not applied stays in its field.
    if (coupon.appliedCode) coupon.typedCode = ''
    // If the shopper has chosen no time, the bill is for a delivery as soon as possible, and so is the order.
    if (cart.isDelivery() && !chosenTime(cart).start) setChosenTime(cart, { start: 'Now' })
    const warning = createDeliveryFeeWarning(form)
    if (warning) this.warn(warning)
    if (cart.isShipping()) form.preselectShippingOption()
  }

  private showRefusal(answer?: ApiResult) {
    const { form } = this
    const message = answer ? failureText(answer) : 'Oops, something bad happened :('
    if (apiCodeMatch(answer?.result, API_ERROR.couponMinimumNotReached)) {
      form.notice = message
      return this.warn(createCouponWarning(form, message))
    }
    this.checkoutError = message
    this.isOutsideDeliveryArea = apiCodeMatch(answer?.result, API_ERROR.noDelivery)
    this.needsOtherTime = apiCodeMatch(answer?.result, API_ERROR.noDeliveryAttThisTime)
    this.isPromoCodeSuspect =
      Boolean(answer && form.coupon.appliedCode) &&
      !this.isOutsideDeliveryArea &&
      !this.needsOtherTime
    const warning = this.needsOtherTime ? createScheduleWarning(form, this.popups) : undefined
    if (warning) this.warn(warning)
    else trackCheckoutProblem(answer)
  }

  private clearError() {
    this.checkoutError = ''
    this.isOutsideDeliveryArea = false
    this.needsOtherTime = false
    this.isPromoCodeSuspect = false
  }

  private warn(warning: CheckoutWarning) {
    this.closeLastWarning = this.popups.warn(warning)
  }

  closeWarning() {
    this.closeLastWarning?.()
  }
}

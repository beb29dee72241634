import { API_ERROR, type ApiResult, apiCodeMatch } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import type { Cart } from '../../models/cart'
import { PLACEMENT_TEXTS } from '../../models/placement'
import { logIfBug } from '../../tools/bugs'
import { announceChange } from '../../tools/changes'
import { latestOnly } from '../../tools/latest-only'
import { withTimeout } from '../../tools/with-timeout'
import { Bill } from './bill'
import type { CheckoutPopups, CheckoutShell, CheckoutWarning } from './checkout-shell'
import { OrderForm } from './order-form'
import { chosenTime, setTime } from './order-times'
import { Placing } from './placing'
import { trackCheckoutProblem } from './track-checkout-problem'
import { couponWarning, deliveryWarning, scheduleWarning } from './warnings'

/** Extras seldom cost anything: a bill does not wait for a slow list of them. */
const OPTIONS_WITHIN = 3_000
/** A page that was left open shows the times of another hour. */
const FRESH_FOR = 5 * 60_000
/** Timers can't wait for more than some weeks. */
const A_DAY = 24 * 60 * 60_000
/** Whoever changes the order more often while it waits has to look at it again. */
const MOST_BILLS = 5

/**
 * One visit to the checkout, without its screen: the order's form, its bill and its way to the store.
 *
 * Cart, customer and addresses are replaced while it is open, also by other windows. So nobody here
 * asks for a new bill after a change: `applyChanges` sees what the last one was asked for, and whether that
 * is still what would be ordered. It is to be called whenever something may have changed.
 */
export class Checkout {
  readonly form: OrderForm
  readonly bill: Bill
  readonly placing: Placing
  /** Says why this can't be ordered, until something changes or `enter` asks again. */
  checkoutError = ''
  /** Nobody brings anything to her address, however often she asks. */
  isOutOfReach = false
  /** The store doesn't deliver at the chosen time. */
  needsOtherTime = false
  /** The store refused an order with a promo code: it will refuse the same code again. */
  mayBeCausedByCode = false
  isOver = false

  private storeId?: string
  private planned?: { cart: Cart; addressId?: string; at: number }
  private pending: Promise<void> = Promise.resolve()
  private takeBack?: () => void
  private clock?: ReturnType<typeof setTimeout>
  private readonly plans = latestOnly()

  constructor(
    private readonly shell: CheckoutShell,
    private readonly popups: CheckoutPopups,
  ) {
    this.form = new OrderForm(shell, () => this.applyChanges())
    this.bill = new Bill(this.form)
    this.placing = new Placing(this)
  }

  /** All that the shopper has to know before she tries again. */
  get problem(): string {
    const { checkoutError, form, placing } = this
    const { isPlacing, state } = placing
    return checkoutError || form.notice || (isPlacing ? '' : PLACEMENT_TEXTS[state])
  }

  /** Loads the store, and then all that its offer says; after a failure, whatever is missing. */
  async enter() {
    const { form, shell } = this
    const { merchantId } = form.cart
    this.forgetError()
    this.forgetPlan()
    // Her cards may have got lost when she signed in.
    if (!form.customer.creditCards?.length) shell.reloadShopper()
    if (this.storeId !== merchantId) {
      this.storeId = merchantId
      form.merchant = undefined
    }
    try {
      form.useStore(form.merchant ?? (await shell.getMerchant(merchantId)))
    } catch (failure) {
      this.checkoutError = failureText(failure)
      return
    }
    await this.settled()
  }

  /** The shopper goes elsewhere: what is still to come is for nobody, but a sent order's answer. */
  leave() {
    this.isOver = true
    clearTimeout(this.clock)
    this.bill.cancelPending()
    this.takeBackWarning()
  }

  async settled() {
    this.applyChanges()
    let waited: unknown
    for (let count = 0; waited !== this.pending && count < MOST_BILLS; count++) {
      waited = this.pending
      await waited
      this.applyChanges()
    }
  }

  /** Catches up with whatever has changed. */
  applyChanges() {
    const { form, shell, planned } = this
    const { cart } = form
    if (this.isOver || this.placing.isSent || shell.customers.whoIsIt() === 'not known yet') return
    if (!shell.customers.loggedIn() || cart.isCartEmpty()) {
      this.leave()
      return shell.goToCheckout()
    }
    if (shell.hasUnseenItems) {
      this.leave()
      return shell.showUnseenItems?.()
    }
    form.takeAddressNote()
    this.watchClock()
    if (!form.merchant) return
    if (this.storeId !== cart.merchantId) return void this.enter()
    const addressId = cart.isPickup() ? undefined : form.customer.default_address?.id
    // A cart without a tip has been emptied and filled again since.
    if (planned?.cart !== cart || planned.addressId !== addressId || !cart.chosen_tip) {
      this.planned = { cart, addressId, at: Date.now() }
      this.pending = this.plan(cart).catch(failure => {
        logIfBug(failure)
        this.refused()
      })
    } else {
      form.tip?.setTotal(cart.getSubTotal())
      if (this.bill.isOutdated) void this.getTotal()
    }
  }

  /** A pick-up that is soon is for now: its row says so from the moment on in which its order does. */
  private watchClock() {
    clearTimeout(this.clock)
    const { untilForNow } = this.form.cart
    if (untilForNow > 0) this.clock = setTimeout(announceChange, Math.min(untilForNow, A_DAY))
  }

  /** When it can go out and what the store adds come first: the bill is for these, too. */
  private async plan(cart: Cart) {
    const isLatest = this.plans()
    const { form } = this
    this.bill.cancelPending()
    form.prepareTip()
    await Promise.all([form.times.load(), withTimeout(OPTIONS_WITHIN, form.extras.load(cart))])
    if (!isLatest()) return
    form.times.ensureOfferedTime()
    await this.getTotal()
  }

  forgetPlan() {
    this.planned = undefined
  }

  async billedAnew() {
    if (this.planned && Date.now() - this.planned.at > FRESH_FOR) this.forgetPlan()
    // A plan that is being made ends with its bill.
    else if (this.bill.isRequested) void this.getTotal()
    await this.settled()
  }

  getTotal(): Promise<void> {
    this.pending = this.askForBill()
    return this.pending
  }

  private async askForBill() {
    // Its warnings would lie over whatever she has gone to.
    if (this.isOver) return
    const { form } = this
    this.forgetError()
    // What the store adds late may ask for this one, just after she was told to look again.
    if (!this.placing.mustBeReviewed) form.notice = ''
    this.takeBackWarning()
    // What the store adds by itself is on the order from then on, and on its bill.
    void form.extras.load(form.cart)
    const outcome = await this.bill.load()
    if (!outcome) return
    if (outcome.isGood) this.takeBill()
    else this.refused(outcome.refusal)
    announceChange()
  }

  private takeBill() {
    const { form } = this
    const { cart, coupon } = form
    // A code that only stands in its field stays there: she may believe that it counts.
    if (coupon.applied) coupon.typed = ''
    // The store has taken it without a time.
    if (cart.isDelivery() && !chosenTime(cart).start) setTime(cart, { start: 'Now' })
    const warning = deliveryWarning(form)
    if (warning) this.warn(warning)
    if (cart.isShipping()) form.chooseShippingOption()
  }

  private refused(answer?: ApiResult) {
    const { form } = this
    const message = answer ? failureText(answer) : 'Oops, something bad happened :('
    if (apiCodeMatch(answer?.result, API_ERROR.couponMinimumNotReached)) {
      form.notice = message
      return this.warn(couponWarning(form, message))
    }
    this.checkoutError = message
    this.isOutOfReach = apiCodeMatch(answer?.result, API_ERROR.noDelivery)
    this.needsOtherTime = apiCodeMatch(answer?.result, API_ERROR.noDeliveryAttThisTime)
    this.mayBeCausedByCode =
      Boolean(answer && form.coupon.applied) && !this.isOutOfReach && !this.needsOtherTime
    const warning = this.needsOtherTime ? scheduleWarning(form, this.popups) : undefined
    if (warning) this.warn(warning)
    else trackCheckoutProblem(message)
  }

  private forgetError() {
    this.checkoutError = ''
    this.isOutOfReach = false
    this.needsOtherTime = false
    this.mayBeCausedByCode = false
  }

  private warn(warning: CheckoutWarning) {
    this.takeBack = this.popups.warn(warning)
  }

  takeBackWarning() {
    this.takeBack?.()
  }
}

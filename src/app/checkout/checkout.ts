import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { API_ERROR, type ApiResult, apiCodeMatch, succeeded } from '../../client/api-result'
import { orvix } from '../../client/orvix'
import type { MerchantRecord } from '../../client/records/merchant'
import type {
  OrderOption,
  OrderWindow,
  PriceDescriptor,
  ShippingOption,
  TotalsRecord,
} from '../../client/records/order'
import type { OfferType } from '../../client/records/search'
import { wordsFor } from '../../client/words-for'
import { messages } from '../../common/message-service'
import type { Cart } from '../../models/cart'
import { PLACEMENT_TEXTS, type PlacementState, placement } from '../../models/placement'
import { phoneDigits } from '../../pieces/field-rules'
import { offerTypesOf, preferredOfferType } from '../../shopper/checkout/offer-types'
import { orderedOptions } from '../../shopper/checkout/ordered-options'
import { firstComplaint, type PaymentAnswers } from '../../shopper/checkout/payment-answers'
import { Tip } from '../../shopper/checkout/tip'
import { changed } from '../../tools/changes'
import { isBlank } from '../../tools/is-blank'
import { latest } from '../../tools/latest'
import { sameContent } from '../../tools/same-content'
import { unheard } from '../../tools/unheard'
import { within } from '../../tools/within'
import type { CheckoutShell, CheckoutWarning } from './checkout-shell'
import {
  askForTimes,
  chooseFirstTime,
  chosenTime,
  offeredTimes,
  setTime,
  timeTexts,
} from './order-time'
import { placeOrder } from './place-order'
import { refreshLines } from './refresh-lines'
import { couponWarning, deliveryWarning, scheduleWarning } from './warnings'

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
/** Extras seldom cost anything: a bill does not wait for a slow list of them. */
const OPTIONS_WITHIN = 3_000
/** A refusal is told without what is new, when that is slow to come. */
const NEWS_WITHIN = 5_000
/** A page that was left open shows the times, prices and fees of another hour. */
const FRESH_FOR = 5 * 60_000
/** Whoever changes the order more often while it waits has to look at it again. */
const MOST_BILLS = 5

/**
 * One visit to the checkout, without its screen: what is ordered, what that costs, and what keeps it
 * from going out.
 *
 * Cart, customer and addresses are replaced while it is open, also by other windows. So nobody here
 * asks for a new bill after a change: `follow` sees what the last one was asked for, and whether that
 * is still what would be ordered. It is to be called whenever something may have changed.
 */
export class Checkout {
  merchant?: MerchantRecord
  offerTypeOptions: OfferType[] = ['pick_up']
  /** Those of the last good bill, until there is another one. */
  priceDescriptors: PriceDescriptor[] = []
  /** What can be added to the order. */
  tOptions: OrderOption[] = []
  shippingOption?: ShippingOption
  tip?: Tip
  /** Says why this can't be ordered, until something changes or `enter` asks again. */
  checkoutError = ''
  /** What else went wrong; it keeps nobody from trying again. */
  notice = ''
  /** Why the store's times could not be had. */
  timesProblem = ''
  /** From the first try to order on, the screen marks what is missing. */
  formSubmitted = false
  /** From the tap to its answer. */
  isPlacing = false
  /** She has agreed to pay for the way to her. */
  paysDelivery = false

  private isSent = false
  private isOver = false
  private storeId?: string
  private planned?: { cart: Cart; addressId?: string; at: number }
  private asked?: string
  private billed?: string
  private offeredFor?: string
  private pending: Promise<void> = Promise.resolve()
  /** Takes back a warning about what is no longer so. */
  private takeBack?: () => void
  private readonly plans = latest()
  private readonly bills = latest()
  private readonly offers = latest()
  private readonly schedules = latest()

  constructor(readonly shell: CheckoutShell) {
    if (!this.cart.promo_code) shell.temp_promo_code = ''
  }

  get cart() {
    return this.shell.sdkCart
  }

  get customer() {
    return this.shell.customers.getCustomer() ?? {}
  }

  get showPreorderNote(): boolean {
    return this.cart
      .getProductsList()
      .some(({ option }) => Number(option.preorder_details?.till_available) > 0)
  }

  get answers(): PaymentAnswers {
    const { cart, customer, shippingOption } = this
    return {
      customer,
      showAddress: !cart.isPickup(),
      addressPrefix: { delivery: 'Deliver', shipping: 'Ship', pick_up: '' }[cart.offer_type],
      shippingOptions: cart.isShipping() ? cart.order.shippingOptions : undefined,
      shippingOption,
    }
  }

  get total(): PriceDescriptor | undefined {
    return this.priceDescriptors.find(({ key }) => key === 'total_amount')
  }

  /** When it is due, in two texts; nothing while no time is chosen. */
  get scheduleTime() {
    return timeTexts(this.cart)
  }

  /** What became of the last order at this store, also of one that an earlier page has sent. */
  get placementState(): PlacementState {
    return placement().state(this.customer.id ?? '', this.cart.merchantId)
  }

  get isBusy(): boolean {
    return this.isPlacing || ['under way', 'elsewhere'].includes(this.placementState)
  }

  /** An order that is on its way lacks nothing, also when its shopper has signed out since. */
  get marksMissing(): boolean {
    return this.formSubmitted && !this.isBusy
  }

  /** All that the shopper has to know before she tries again. */
  get problem(): string {
    const { checkoutError, notice, isPlacing, placementState } = this
    return checkoutError || notice || (isPlacing ? '' : PLACEMENT_TEXTS[placementState])
  }

  /** Loads the store, and then all that its offer says; after a failure, whatever is missing. */
  async enter() {
    const { cart, shell } = this
    this.checkoutError = ''
    this.planned = undefined
    if (this.storeId !== cart.merchantId) {
      this.storeId = cart.merchantId
      this.merchant = undefined
    }
    try {
      this.merchant ??= await shell.getMerchant(cart.merchantId)
    } catch (failure) {
      this.checkoutError = wordsFor(failure)
      return
    }
    this.offerTypeOptions = offerTypesOf(this.merchant)
    this.switchTo(preferredOfferType(cart.offer_type, this.offerTypeOptions))
    await this.settled()
  }

  /** The shopper goes elsewhere: what is still to come is for nobody, but a sent order's answer. */
  leave() {
    this.isOver = true
    this.bills()
    this.takeBack?.()
  }

  /** Until what shows is what would be ordered now. */
  private async settled() {
    this.follow()
    let waited: unknown
    for (let count = 0; waited !== this.pending && count < MOST_BILLS; count++) {
      waited = this.pending
      await waited
      this.follow()
    }
  }

  /** Catches up with whatever has changed. */
  follow() {
    const { cart, shell, planned } = this
    if (this.isOver || this.isSent || shell.customers.whoIsIt() === 'not known yet') return
    if (!shell.customers.loggedIn() || cart.isCartEmpty()) {
      this.leave()
      return shell.goToCheckout()
    }
    this.followAddress()
    if (!this.merchant) return
    if (this.storeId !== cart.merchantId) return void this.enter()
    const addressId = cart.isPickup() ? undefined : this.customer.default_address?.id
    // A cart without a tip has been emptied and filled again since.
    if (planned?.cart !== cart || planned.addressId !== addressId || !cart.chosen_tip) {
      this.planned = { cart, addressId, at: Date.now() }
      this.pending = this.plan(cart).catch(() => this.refused())
    } else if (this.asked !== undefined) {
      this.tip?.setTotal(cart.getSubTotal())
      if (this.asked !== this.subject) this.getTotal()
    }
  }

  /**
   * Whoever brings it to an address reads what is written beside that address. What she has written for
   * this order stays while it goes there, also when she comes back with one more bottle.
   */
  private followAddress() {
    const { cart, customer } = this
    if (isBlank(customer.default_address)) return
    const { id, order_note } = customer.default_address ?? {}
    const noted = { id, order_note: order_note ?? '' }
    if (sameContent(noted, cart.noted_address)) return
    cart.noted_address = noted
    cart.setOrderNote(noted.order_note, Boolean(order_note))
  }

  /** When it can go out and what the store adds come first: the bill is for these, too. */
  private async plan(cart: Cart) {
    const isLatest = this.plans()
    this.asked = undefined
    // Another cart has its own tip, at first the store's usual one.
    cart.chosen_tip ??= { choice: this.defaultTip }
    if (this.tip?.chosen !== cart.chosen_tip) {
      this.tOptions = []
      this.offeredFor = undefined
      this.tip = new Tip(cart.chosen_tip, amount => {
        this.cart.setTip(amount)
        this.follow()
      })
    }
    this.tip?.setTotal(cart.getSubTotal())
    await Promise.all([this.loadTimes(), within(OPTIONS_WITHIN, this.loadOptions(cart))])
    if (!isLatest()) return
    chooseFirstTime(cart, this.merchant?.allow_future_orders)
    await this.getTotal()
  }

  chooseTime(window?: Partial<OrderWindow>) {
    if (!window) return
    setTime(this.cart, window)
    if (this.cart.isDelivery()) this.getTotal()
  }

  /** Times run out while a page is open: whoever looks at them gets today's. */
  openScheduler() {
    this.shell.openScheduler(() => ({
      times: offeredTimes(this.cart),
      problem: this.timesProblem,
      retry: () => void this.loadTimes(),
      chosen: chosenTime(this.cart),
      allowFutureOrders: this.merchant?.allow_future_orders,
      onSelect: window => this.chooseTime(window),
    }))
    void this.loadTimes()
  }

  async loadTimes() {
    const isLatest = this.schedules()
    this.timesProblem = ''
    const problem = await askForTimes(this.cart, this.customer.default_address)
    if (isLatest()) this.timesProblem = problem
    changed()
  }

  changeOfferTypeTo(type: OfferType) {
    const { shell } = this
    if (type === this.cart.offer_type || !this.switchTo(type)) return
    this.shippingOption = undefined
    shell.keepOfferType(type)
    this.follow()
  }

  /** Tells whether the cart is of that type now. Some products can't be had in every way. */
  private switchTo(type: OfferType): boolean {
    try {
      this.shell.setOfferType(type)
      return true
    } catch (failure) {
      this.notice = wordsFor(failure)
      return false
    }
  }

  /** All that a bill depends on. */
  private get subject(): string {
    const { customer, cart, shippingOption } = this
    const { offer_type, tip, coupon, products, delivery_window } = cart.generateCartStructure()
    const { id, street_address, apt, city, state, zipcode } = customer.default_address ?? {}
    return JSON.stringify([
      [offer_type, tip, coupon, products, delivery_window],
      cart.isPickup() ? [] : [id, street_address, apt, city, state, zipcode],
      this.usesCredit,
      shippingOption?.code,
      this.options,
    ])
  }

  get usesCredit(): boolean {
    return this.shell.customers.shouldUseStoreCredit(this.merchant)
  }

  /** The extras that are ordered. */
  get options(): OrderOption[] {
    return orderedOptions(this.tOptions, this.cart.ticked_options)
  }

  getTotal(): Promise<void> {
    this.pending = this.bill()
    return this.pending
  }

  private async bill() {
    // Its warnings would lie over whatever she has gone to.
    if (this.isOver) return
    const isLatest = this.bills()
    const { cart, subject, shell } = this
    this.asked = subject
    this.checkoutError = ''
    this.notice = ''
    this.takeBack?.()
    void this.loadOptions(cart)
    const { default_address: address } = this.customer
    const answer = await cart
      .getTotals(
        isBlank(address) ? {} : { address },
        this.usesCredit,
        shell.sourceURL,
        this.shippingOption?.code,
        this.options,
      )
      .catch(() => undefined)
    if (!isLatest()) return
    const isBill = succeeded(answer) && answer?.data?.price_descriptors?.length
    // A code that only stands in its field stays there: she may believe that it counts.
    if (isBill && this.couponApplied) shell.temp_promo_code = ''
    if (isBill) this.takeBill(subject, answer!.data!)
    else this.refused(succeeded(answer) ? undefined : answer)
    changed()
  }

  /** What the store adds by itself is on the order from then on, and on its bill. */
  private async loadOptions(cart: Cart) {
    const order = cart.generateCartStructure()
    const subject = JSON.stringify([order.offer_type, order.products])
    if (subject === this.offeredFor) return
    this.offeredFor = subject
    const isLatest = this.offers()
    const answer = await orvix()
      .getOrderOptions(cart.merchantId, order)
      .catch(() => undefined)
    if (!isLatest()) return
    const offered = answer?.data?.order_options
    if (offered) this.tOptions = offered
    else this.offeredFor = undefined
    this.follow()
  }

  private takeBill(subject: string, { price_descriptors = [] }: TotalsRecord) {
    const { cart } = this
    this.billed = subject
    this.priceDescriptors = price_descriptors
    // The store has taken it without a time.
    if (cart.isDelivery() && !chosenTime(cart).start) setTime(cart, { start: 'Now' })
    const warning = deliveryWarning(this)
    if (warning) this.warn(warning)
    if (cart.isShipping()) this.followShipping(cart.order.shippingOptions ?? [])
  }

  /** The only way is taken without a question, and so is the one that was taken last. */
  private followShipping(offered: ShippingOption[]) {
    const wanted = this.shippingOption ?? this.shell.shippingOption
    const same = offered.find(({ code }) => code === wanted?.code)
    this.shippingOption = offered.length === 1 ? offered[0] : same
    this.follow()
  }

  private refused(answer?: ApiResult) {
    const message = answer ? wordsFor(answer) : 'Oops, something bad happened :('
    if (apiCodeMatch(answer?.result, API_ERROR.couponMinimumNotReached)) {
      this.notice = message
      return this.warn(couponWarning(this, message))
    }
    this.checkoutError = message
    const isTooEarly = apiCodeMatch(answer?.result, API_ERROR.noDeliveryAttThisTime)
    const warning = isTooEarly ? scheduleWarning(this) : undefined
    if (warning) this.warn(warning)
    else this.report(message)
  }

  private warn(warning: CheckoutWarning) {
    this.takeBack = this.shell.warn(warning)
  }

  private report(message: string) {
    tracker().trackException(message)
    tracker().trackEvent('Payment', 'error', message)
  }

  shippingOptionChanged(option?: ShippingOption) {
    this.shippingOption = option
    this.shell.shippingOption = option
    this.follow()
  }

  setOrderOptions(options: OrderOption[]) {
    this.cart.ticked_options = options
    this.follow()
  }

  get couponApplied(): boolean {
    return Boolean(this.cart.promo_code)
  }

  /** It does not count yet. */
  get isCodeTyped(): boolean {
    const typed = this.shell.temp_promo_code.trim()
    return typed !== '' && typed !== this.cart.promo_code
  }

  applyCoupon() {
    this.cart.promo_code = this.shell.temp_promo_code.trim()
    this.follow()
  }

  removeCoupon() {
    this.shell.temp_promo_code = ''
    this.cart.promo_code = ''
    this.follow()
  }

  useStoreCredit(isWanted: boolean) {
    this.shell.customers.setStoreCredit(isWanted)
    this.follow()
  }

  /** Only some stores ask; the others use what can be used. */
  get asksForStoreCredit(): boolean {
    const { merchant } = this
    const { customers } = this.shell
    if (!merchant?.user_defined_store_credit || this.cart.hasGiftCards()) return false
    return customers.canUseStoreCredits(merchant) && customers.canPayWithStoreCredits(merchant)
  }

  get allowsTip(): boolean {
    const { allow_delivery_tip, allow_pickup_tip } = this.merchant?.tip_config ?? {}
    const { cart } = this
    return Boolean(cart.isDelivery() ? allow_delivery_tip : cart.isPickup() && allow_pickup_tip)
  }

  private get defaultTip() {
    const { default_delivery_tip, default_pickup_tip } = this.merchant?.tip_config ?? {}
    if (!this.allowsTip) return 0
    return this.cart.isDelivery() ? default_delivery_tip : default_pickup_tip
  }

  /** Orders what shows, once: `again` only when the shopper has said so after a lost answer. */
  async place(again = false) {
    if (this.isBusy || this.isOver) return
    this.formSubmitted = true
    this.notice = ''
    if (this.isIncomplete()) return
    this.isPlacing = true
    try {
      if (!(await this.isAsShown())) {
        if (this.isOver && !this.cart.isCartEmpty()) unheard(messages().alert(LEFT_TOO_EARLY))
        return
      }
      this.isSent = true
      // Its ways out would no longer change anything.
      this.takeBack?.()
      await placeOrder(this, again)
      this.isOver = true
    } catch (failure) {
      const { result } = Object(failure) as Partial<ApiResult>
      this.isSent = false
      await within(NEWS_WITHIN, this.catchUp(result))
      this.notice = wordsFor(failure)
      this.report(this.notice)
      const isUnknown = apiCodeMatch(result, API_ERROR.authorizationError)
      if (isUnknown) this.shell.lookWhoIsIn()
      // This screen has gone, or will: she must not go away believing that the store has the order.
      if (isUnknown || this.isOver) unheard(messages().alert(this.notice))
    } finally {
      this.isPlacing = false
      changed()
    }
  }

  /**
   * After a refusal the chosen time is over, or a price is another: the next order would be refused as
   * well. What is new shows together with the refusal, whose words would go with the next bill.
   */
  private async catchUp(result?: ApiResult['result']) {
    if (apiCodeMatch(result, API_ERROR.noDeliveryAttThisTime)) this.planned = undefined
    const isRefused = this.placementState === 'ready'
    if (isRefused && apiCodeMatch(result, API_ERROR.invalidTransaction))
      await refreshLines(this.shell)
    await this.settled()
  }

  /** Waits for the newest bill. What has changed since the tap is for the shopper to see first. */
  private async isAsShown(): Promise<boolean> {
    const { shown, planned } = this
    if (!(await this.shell.customers.isSaved())) {
      this.notice = NOT_SAVED
      return false
    }
    if (planned && Date.now() - planned.at > FRESH_FOR) this.planned = undefined
    await this.settled()
    // The last bill was refused with a warning, which she may have closed.
    if (!this.checkoutError && !this.isBilled) {
      void this.getTotal()
      await this.settled()
    }
    if (this.isOver || this.checkoutError || this.isIncomplete()) return false
    const isAsShown = this.isBilled && this.shown === shown
    if (!isAsShown) this.notice ||= HAS_CHANGED
    return isAsShown
  }

  private get isBilled(): boolean {
    return this.billed === this.subject
  }

  /** All that she agrees to with her tap. */
  private get shown(): string {
    const { cart, customer, subject, total } = this
    const { phone_number, cardChoice, billing_address } = customer
    return JSON.stringify([
      subject,
      total?.value,
      chosenTime(cart),
      // The account may write a number in another way than she has typed it.
      [phoneDigits(phone_number ?? ''), cardChoice?.val, billing_address?.street_address],
    ])
  }

  private isIncomplete(): boolean {
    const missing = firstComplaint(this.answers)
    const reason =
      missing || (this.isCodeTyped && UNAPPLIED_CODE) || (this.hasNoCarrier && NO_CARRIER)
    if (!reason) return false
    // What is missing is marked in its row.
    if (!missing) this.notice = reason
    tracker().trackException(reason)
    return true
  }

  private get hasNoCarrier(): boolean {
    return this.cart.isShipping() && this.isBilled && isBlank(this.cart.order.shippingOptions)
  }
}

import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { API_ERROR, type ApiResult, apiCodeMatch, succeeded } from '../../client/api-result'
import { orvix } from '../../client/orvix'
import type { AddressRecord } from '../../client/records/address'
import type { MerchantRecord } from '../../client/records/merchant'
import type {
  OfferedWindow,
  OrderOption,
  OrderWindow,
  PriceDescriptor,
  ShippingOption,
  TotalsRecord,
} from '../../client/records/order'
import type { OfferType } from '../../client/records/search'
import { wordsFor } from '../../client/words-for'
import type { Cart } from '../../models/cart'
import { generateCustomer } from '../../models/generate-customer'
import { type PlacementState, placement } from '../../models/placement'
import { orderedOptions } from '../../shopper/checkout/ordered-options'
import {
  firstComplaint,
  missingAnswers,
  type PaymentAnswers,
} from '../../shopper/checkout/payment-answers'
import { dueTexts, isSameWindow } from '../../shopper/checkout/schedule'
import { Tip } from '../../shopper/checkout/tip'
import { changed } from '../../tools/changes'
import { isBlank } from '../../tools/is-blank'
import { latest } from '../../tools/latest'
import { readLocalTime } from '../../tools/local-time'
import { copyOf, sameContent } from '../../tools/same-content'
import type { CheckoutShell, CheckoutWarning } from './checkout-shell'
import { offerTypesOf, preferredOfferType } from './offer-types'
import { takeOrdered } from './take-ordered'
import { couponWarning, deliveryWarning, scheduleWarning } from './warnings'

const UNAPPLIED_CODE =
  'You have an unapplied Promo Code. In order to apply it, press the Apply button.'
const NEW_TOTAL = 'Your total has changed. Please look at it again before you place your order.'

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
  /** What can be added to the order, and what of it is ticked. */
  tOptions: OrderOption[] = []
  orderOptions: OrderOption[] = []
  shippingOption?: ShippingOption
  tip?: Tip
  /** Says why this can't be ordered, until something changes. */
  checkoutError = ''
  /** What else went wrong; it keeps nobody from trying again. */
  notice = ''
  /** From the first try to order on, the screen marks what is missing. */
  formSubmitted = false
  isPlacing = false
  /** She has agreed to pay for the way to her. */
  paysDelivery = false

  private planned?: { cart: Cart; addressId?: string }
  private address?: AddressRecord
  private asked?: string
  private billed?: string
  private pending: Promise<void> = Promise.resolve()
  /** Takes back a warning about what is no longer so. */
  private takeBack?: () => void
  private readonly plans = latest()
  private readonly bills = latest()
  private readonly offers = latest()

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

  /** What became of the last order at this store. */
  get placementState(): PlacementState {
    return placement().state(this.customer.id ?? '', this.cart.merchantId)
  }

  /** Loads the store, and then all that its offer says. */
  async enter() {
    await this.loadMerchant()
    await this.settled()
  }

  private async loadMerchant() {
    const { cart, shell } = this
    const merchant = await shell.getMerchant(cart.merchantId)
    this.merchant = merchant
    this.offerTypeOptions = offerTypesOf(merchant)
    const type = preferredOfferType(cart.offer_type, this.offerTypeOptions)
    if (type !== cart.offer_type) this.attempt(() => shell.setOfferType(type))
    this.follow()
  }

  /** Until what shows is what would be ordered now. */
  private async settled() {
    let waited: unknown
    while (waited !== this.pending) {
      waited = this.pending
      await waited
      this.follow()
    }
  }

  /** Catches up with whatever has changed. */
  follow() {
    if (!this.shell.customers.loggedIn()) {
      if (this.shell.customers.whoIsIt() === 'nobody') this.shell.goToCheckout()
      return
    }
    this.followAddress()
    if (!this.merchant || this.cart.isCartEmpty() || this.isPlacing) return
    const { cart, planned } = this
    const addressId = cart.isPickup() ? undefined : this.customer.default_address?.id
    if (planned?.cart !== cart || planned.addressId !== addressId) {
      this.planned = { cart, addressId }
      this.pending = this.plan(cart)
    } else if (this.asked !== undefined) {
      this.tip?.follow(cart.getSubTotal())
      if (this.asked !== this.subject) this.getTotal()
    }
  }

  /** Whoever brings it to an address reads what is written beside that address. */
  private followAddress() {
    const address = this.customer.default_address
    if (isBlank(address) || sameContent(address, this.address)) return
    this.address = copyOf(address) as AddressRecord
    this.cart.setOrderNote(address?.order_note ?? '', Boolean(address?.order_note))
  }

  /** When it can go out comes first: that is a part of what the bill is for. */
  private async plan(cart: Cart) {
    const isLatest = this.plans()
    this.asked = undefined
    this.tip = new Tip(this.defaultTip, amount => {
      this.cart.setTip(amount)
      this.follow()
    })
    this.tip.follow(cart.getSubTotal())
    const times = await this.timesFor(cart)
    if (!isLatest()) return
    if (cart.isPickup()) cart.pickup_days = times ?? cart.pickup_days
    else cart.delivery_times = times ?? cart.delivery_times
    this.chooseFirstTime()
    await this.getTotal()
  }

  private async timesFor(cart: Cart): Promise<OfferedWindow[] | undefined> {
    if (cart.isShipping()) return undefined
    const { merchantId } = cart
    const order = cart.generateCartStructure()
    const [kind, ask] = cart.isPickup()
      ? (['days', () => orvix().getPickupDays(merchantId, order)] as const)
      : ([
          'times',
          () => orvix().getDeliveryTimes(merchantId, this.customer.default_address, order),
        ] as const)
    const answer = await ask().catch((failure: unknown) => failure as ApiResult<OfferedWindow[]>)
    if (succeeded(answer)) return answer.data
    console.error(`Can't get ${cart.isPickup() ? 'pickup' : 'delivery'} ${kind}`, answer)
  }

  /** What shows is what is ordered: a time that the store no longer offers gives way to its first. */
  private chooseFirstTime() {
    const { cart, times = [], window } = this
    const isOffered = times.some(time => isSameWindow(windowOf(time), window))
    const isLater = this.merchant?.allow_future_orders && +(startOf(window) ?? 0) > Date.now()
    if (isOffered || isLater) return
    const [first] = times
    // A courier who can't come at once is asked for by name: the shopper chooses when.
    const isTaken = first && (cart.isPickup() || first === 'Now')
    this.setWindow(isTaken ? windowOf(first) : {})
  }

  get times(): OfferedWindow[] | undefined {
    return this.cart.isPickup() ? this.cart.pickup_days : this.cart.delivery_times
  }

  get window(): Partial<OrderWindow> {
    return this.cart.isPickup() ? this.cart.pickupWindow : this.cart.deliveryWindow
  }

  private setWindow(window: Partial<OrderWindow>) {
    const { cart } = this
    if (cart.isPickup()) Object.assign(cart, { pickupWindow: window, pickupDay: window.start })
    else cart.deliveryWindow = window
  }

  chooseTime(window?: Partial<OrderWindow>) {
    if (!window) return
    this.setWindow(window)
    this.follow()
  }

  /** When it is due, in two texts; nothing while no time is chosen. */
  get scheduleTime() {
    const { cart, window } = this
    if (cart.isShipping() || !window.start) return undefined
    return dueTexts(cart.isForNow(), window)
  }

  changeOfferTypeTo(type: OfferType) {
    const { shell } = this
    if (type === this.cart.offer_type) return
    this.attempt(() => {
      shell.setOfferType(type)
      this.shippingOption = undefined
      this.orderOptions = []
      shell.keepOfferType(type)
    })
    this.follow()
  }

  private attempt(change: () => void) {
    try {
      change()
    } catch (failure) {
      this.notice = wordsFor(failure)
    }
  }

  /** All that a bill depends on. */
  private get subject(): string {
    const { customer, cart, shippingOption } = this
    const { offer_type, tip, coupon, products, delivery_window } = cart.generateCartStructure()
    return JSON.stringify([
      [offer_type, tip, coupon, products, delivery_window ?? cart.deliveryWindow.start],
      customer.default_address,
      this.usesCredit,
      shippingOption?.code,
      this.options,
    ])
  }

  private get usesCredit() {
    return this.shell.customers.shouldUseStoreCredit(this.merchant)
  }

  private get options() {
    return orderedOptions(this.tOptions, this.orderOptions)
  }

  getTotal(): Promise<void> {
    this.pending = this.bill()
    return this.pending
  }

  private async bill() {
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
    if (succeeded(answer)) this.takeBill(subject, answer!.data ?? {})
    else this.refused(answer)
    changed()
  }

  private async loadOptions(cart: Cart) {
    const isLatest = this.offers()
    const order = cart.generateCartStructure()
    const answer = await orvix()
      .getOrderOptions(cart.merchantId, order)
      .catch(() => undefined)
    const offered = answer?.data?.order_options
    if (!offered || !isLatest()) return
    this.tOptions = offered
    // What the store requires is on the order from now on, and on its bill.
    this.follow()
    changed()
  }

  private takeBill(subject: string, { price_descriptors = [] }: TotalsRecord) {
    const { cart, shell } = this
    this.billed = subject
    this.priceDescriptors = price_descriptors
    shell.temp_promo_code = ''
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
    if (apiCodeMatch(answer?.result, API_ERROR.couponMinimumNotReached))
      return this.warn(couponWarning(this, wordsFor(answer)))
    this.checkoutError = answer ? wordsFor(answer) : 'Oops, something bad happened :('
    const isTooEarly = apiCodeMatch(answer?.result, API_ERROR.noDeliveryAttThisTime)
    const warning = isTooEarly ? scheduleWarning(this) : undefined
    if (warning) this.warn(warning)
    else this.report(this.checkoutError)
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
    this.orderOptions = options
    this.follow()
  }

  get couponApplied(): boolean {
    return Boolean(this.cart.promo_code)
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
    if (this.isPlacing) return
    this.formSubmitted = true
    this.notice = ''
    if (this.isIncomplete()) return
    const shown = this.total?.value
    await this.settled()
    if (this.isPlacing || this.checkoutError || this.isIncomplete()) return
    // Refused bills come with a warning, which the shopper may have closed.
    if (this.billed !== this.subject) return this.getTotal()
    if (this.total?.value !== shown) {
      this.notice = NEW_TOTAL
      return
    }
    this.isPlacing = true
    try {
      await this.send(again)
    } catch (failure) {
      this.notice = wordsFor(failure)
      this.report(this.notice)
    } finally {
      this.isPlacing = false
      changed()
    }
  }

  private isIncomplete(): boolean {
    const complaint = firstComplaint(this.answers)
    const { temp_promo_code: typed } = this.shell
    const isTyped = Boolean(typed) && typed !== this.cart.promo_code
    if (complaint) tracker().trackException(complaint)
    else if (isTyped) {
      this.notice = UNAPPLIED_CODE
      tracker().trackException(UNAPPLIED_CODE)
    }
    return isTyped || missingAnswers(this.answers).length > 0
  }

  private async send(again: boolean) {
    const { cart, shell, shippingOption } = this
    const lines = copyOf(cart.getProductsList()) as ReturnType<Cart['getProductsList']>
    const { merchantId, offer_type: offerType, promo_code: promoCode } = cart
    const due = cart.isForNow() ? undefined : startOf(this.window)
    const wishes = [
      generateCustomer(copyOf(this.customer) as typeof this.customer),
      shell.sourceURL,
      this.usesCredit,
      shippingOption?.code,
      this.options,
    ] as const
    const answer = await (again ? cart.orderAgain(...wishes) : cart.generateOrder(...wishes))
    if (!succeeded(answer) || !answer.data) throw answer
    const { order } = answer.data
    tracker().trackView('Confirmation', 'confirmation')
    tracker().trackEvent('Confirmation', 'success', shell.sourceURL)
    tracker().purchase(
      {
        merchantId,
        getProductsList: () => lines.map(line => ({ ...line, name: line.name ?? '' })),
      },
      { ...order, total_amount: order.total_amount ?? '', tax_amount: order.tax_amount ?? '' },
    )
    takeOrdered(shell.sdkCart, lines)
    shell.confirm({ answer: answer.data, lines, offerType, promoCode, due })
  }
}

function windowOf(time: OfferedWindow): OrderWindow {
  return time === 'Now' ? { start: time } : time
}

function startOf({ start }: Partial<OrderWindow>): Date | undefined {
  if (!start || start === 'Now') return undefined
  return typeof start === 'string' ? readLocalTime(start) : start
}

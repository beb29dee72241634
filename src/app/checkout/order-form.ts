import type { ApiResult } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import type { MerchantRecord } from '../../client/records/merchant'
import type { OrderOption, ShippingOption, TotalsRecord } from '../../client/records/order'
import type { OfferType } from '../../client/records/search'
import { offerTypesOf, preferredOfferType } from '../../shopper/checkout/offer-types'
import { orderedOptions } from '../../shopper/checkout/ordered-options'
import type { PaymentAnswers } from '../../shopper/checkout/payment-answers'
import { Tip } from '../../shopper/checkout/tip'
import { isBlank } from '../../tools/is-blank'
import { sameContent } from '../../tools/same-content'
import type { CheckoutShell } from './checkout-shell'
import { Coupon } from './coupon'
import { Extras } from './extras'
import { OrderTimes, timeTexts } from './order-times'

/**
 * The shopper's answers about an order, and what the store lets her choose from. Most of them are kept in
 * the cart and in her account: those may be replaced at any time, so they are always read anew.
 */
export class OrderForm {
  merchant?: MerchantRecord
  offerTypeOptions: OfferType[] = ['pick_up']
  shippingOption?: ShippingOption
  tip?: Tip
  /** The shopper has agreed to pay the delivery fee. */
  hasAcceptedDeliveryFee = false
  /** Why the shopper's last action failed. She can try again at once. */
  notice = ''
  readonly coupon: Coupon
  readonly extras: Extras
  readonly times: OrderTimes

  constructor(
    readonly shell: CheckoutShell,
    private readonly onChange: () => void,
  ) {
    this.coupon = new Coupon(shell, onChange)
    this.extras = new Extras(onChange)
    this.times = new OrderTimes(this, onChange)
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

  /** The chosen date and time as texts; nothing while no time is chosen. */
  get scheduleTime() {
    return timeTexts(this.cart)
  }

  setMerchant(merchant: MerchantRecord) {
    this.merchant = merchant
    this.offerTypeOptions = offerTypesOf(merchant)
    this.switchTo(preferredOfferType(this.cart.offer_type, this.offerTypeOptions))
  }

  changeOfferTypeTo(type: OfferType) {
    if (type === this.cart.offer_type || !this.switchTo(type)) return
    this.shippingOption = undefined
    this.shell.keepOfferType(type)
    this.onChange()
  }

  /** Answers whether the cart has this offer type now. Some products can't be had in every way. */
  private switchTo(type: OfferType): boolean {
    try {
      this.shell.setOfferType(type)
      return true
    } catch (failure) {
      this.notice = failureText(failure)
      return false
    }
  }

  /**
   * The order takes over the note that the account has for its address. A note that the shopper writes for
   * this order stays until the address changes, even if she leaves the checkout and returns.
   */
  takeAddressNote() {
    const { cart, customer } = this
    if (isBlank(customer.default_address)) return
    const { id, order_note } = customer.default_address ?? {}
    const noted = { id, order_note: order_note ?? '' }
    if (sameContent(noted, cart.order_note_source)) return
    cart.order_note_source = noted
    cart.setOrderNote(noted.order_note, Boolean(order_note))
  }

  /** Each cart has its own tip, and begins with the store's usual one. */
  prepareCart() {
    const { cart } = this
    cart.chosen_tip ??= { choice: this.defaultTip }
    if (this.tip?.chosen !== cart.chosen_tip) {
      this.extras.reset()
      this.tip = new Tip(cart.chosen_tip, amount => {
        this.cart.setTip(amount)
        this.onChange()
      })
    }
    this.tip.setTotal(cart.getSubTotal())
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

  /** The extras that the store adds by itself, and those that the shopper has ticked. */
  get orderedExtras(): OrderOption[] {
    return orderedOptions(this.extras.tOptions, this.cart.ticked_extras)
  }

  setOrderOptions(options: OrderOption[]) {
    this.cart.ticked_extras = options
    this.onChange()
  }

  shippingOptionChanged(option?: ShippingOption) {
    this.shippingOption = option
    this.shell.shippingOption = option
    this.onChange()
  }

  /** Chooses the last option again if it is still offered, or the only one. */
  chooseShippingOption() {
    const offered = this.cart.order.shippingOptions ?? []
    const wanted = this.shippingOption ?? this.shell.shippingOption
    const same = offered.find(({ code }) => code === wanted?.code)
    this.shippingOption = offered.length === 1 ? offered[0] : same
    this.onChange()
  }

  /** Some stores let the shopper decide. All others use as much of her store credit as they can. */
  get asksForStoreCredit(): boolean {
    const { merchant } = this
    const { customers } = this.shell
    if (!merchant?.user_defined_store_credit || this.cart.hasGiftCards()) return false
    return customers.canUseStoreCredits(merchant) && customers.canPayWithStoreCredits(merchant)
  }

  get usesStoreCredit(): boolean {
    return this.shell.customers.shouldUseStoreCredit(this.merchant)
  }

  acceptDeliveryFee() {
    this.hasAcceptedDeliveryFee = true
    this.onChange()
  }

  useStoreCredit(isWanted: boolean) {
    this.shell.customers.setStoreCredit(isWanted)
    this.onChange()
  }

  /** All that the bill depends on, as a text to compare. */
  get billKey(): string {
    const { customer, cart, shippingOption } = this
    const { offer_type, tip, coupon, products, delivery_window } = cart.generateCartStructure()
    const { id, street_address, apt, city, state, zipcode } = customer.default_address ?? {}
    return JSON.stringify([
      [offer_type, tip, coupon, products, delivery_window],
      cart.isPickup() ? [] : [id, street_address, apt, city, state, zipcode],
      this.usesStoreCredit,
      this.hasAcceptedDeliveryFee,
      shippingOption?.code,
      this.orderedExtras,
    ])
  }

  getTotals(): Promise<ApiResult<TotalsRecord>> {
    const { default_address: address } = this.customer
    return this.cart.getTotals(
      isBlank(address) ? {} : { address },
      this.usesStoreCredit,
      this.shell.sourceURL,
      this.shippingOption?.code,
      this.orderedExtras,
    )
  }
}

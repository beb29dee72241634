import type { ApiResult } from '../../client/api-result'
import { failureText } from '../../client/failure-text'
import type { MerchantRecord } from '../../client/records/merchant'
import type { OrderExtra, ShippingOption, TotalsRecord } from '../../client/records/order'
import type { OfferType } from '../../client/records/search'
import type { CheckoutFormAnswers } from '../../shopper/checkout/checkout-form-answers'
import { chooseOfferType, getOfferTypes } from '../../shopper/checkout/offer-types'
import { getOrderExtras } from '../../shopper/checkout/order-extras'
import { Tip } from '../../shopper/checkout/tip'
import { isBlank } from '../../tools/is-blank'
import { sameContent } from '../../tools/same-content'
import type { CheckoutFlow } from './checkout-flow'
import { Coupon } from './coupon'
import { Extras } from './extras'
import { chosenTimeTexts, OrderTimes } from './order-times'

/**
 * What the shopper has chosen for the order, and what the store offers to choose from.
 *
 * Most choices are in the cart and in the customer's record. New objects can replace these two at any time,
 * for example after a sign-in. So always read them with `cart` and `customer`, and never keep them in a field.
 */
export class OrderForm {
  merchant?: MerchantRecord
  /** The offer types that the store has: delivery, pick-up, shipping. */
  offerTypeOptions: OfferType[] = ['pick_up']
  shippingOption?: ShippingOption
  tip?: Tip
  /** The shopper has agreed to pay the delivery fee. */
  hasAcceptedDeliveryFee = false
  /** A message about the shopper's last action, for example why it failed. */
  notice = ''
  readonly coupon: Coupon
  readonly extras: Extras
  readonly orderTimes: OrderTimes

  constructor(
    readonly flow: CheckoutFlow,
    private readonly onChange: () => void,
  ) {
    this.coupon = new Coupon(flow, onChange)
    this.extras = new Extras(onChange)
    this.orderTimes = new OrderTimes(this, onChange)
  }

  get cart() {
    return this.flow.sdkCart
  }

  get customer() {
    return this.flow.customerService.getCustomer() ?? {}
  }

  /** Whether the cart has a product with delayed availability. A note in the form then says so. */
  get showPreorderNote(): boolean {
    return this.cart
      .getProductsList()
      .some(({ option }) => Number(option.preorder_details?.till_available) > 0)
  }

  /**
   * The shopper's answers in the payment form, and what the form has to ask. For a pick-up, for example, it
   * asks for no address.
   */
  get formAnswers(): CheckoutFormAnswers {
    const { cart, customer, shippingOption } = this
    return {
      customer,
      showAddress: !cart.isPickup(),
      addressPrefix: { delivery: 'Deliver', shipping: 'Ship', pick_up: '' }[cart.offer_type],
      shippingOptions: cart.isShipping() ? cart.order.shippingOptions : undefined,
      shippingOption,
    }
  }

  /** The chosen time of the pick-up or delivery, as texts. Undefined if none is chosen, and for shipping. */
  get scheduleTime() {
    return chosenTimeTexts(this.cart)
  }

  setMerchant(merchant: MerchantRecord) {
    this.merchant = merchant
    this.offerTypeOptions = getOfferTypes(merchant)
    this.trySetOfferType(chooseOfferType(this.cart.offer_type, this.offerTypeOptions))
  }

  changeOfferTypeTo(type: OfferType) {
    if (type === this.cart.offer_type || !this.trySetOfferType(type)) return
    this.shippingOption = undefined
    this.flow.rememberOfferType(type)
    this.onChange()
  }

  /**
   * Changes between delivery, pick-up and shipping. This checks the stock again: if the store has too few of a
   * product, shows why and returns false.
   */
  private trySetOfferType(type: OfferType): boolean {
    try {
      this.flow.setOfferType(type)
      return true
    } catch (failure) {
      this.notice = failureText(failure)
      return false
    }
  }

  /**
   * Copies the delivery note of the shopper's address into the order, once for each address. If the shopper
   * then writes another note for this order, that note stays until the shopper chooses another address.
   */
  copyAddressNoteToOrder() {
    const { cart, customer } = this
    if (isBlank(customer.default_address)) return
    const { id, order_note } = customer.default_address ?? {}
    const addressNote = { id, order_note: order_note ?? '' }
    if (sameContent(addressNote, cart.copied_address_note)) return
    cart.copied_address_note = addressNote
    cart.setOrderNote(addressNote.order_note, Boolean(order_note))
  }

  /**
   * If the cart is new, gives it the store's usual tip, and forgets the extras that the store offered for the
   * previous cart.
   */
  resetForNewCart() {
    const { cart } = this
    cart.chosen_tip ??= { choice: this.defaultTip }
    if (this.tip?.chosenTip !== cart.chosen_tip) {
      this.extras.reset()
      this.tip = new Tip(cart.chosen_tip, amount => {
        this.cart.setTip(amount)
        this.onChange()
      })
    }
    this.tip.reportTip(cart.getSubTotal())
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

  /**
   * The extras in this order, like a gift bag: those that the store adds by itself, and those that the
   * shopper has ticked.
   */
  get orderedExtras(): OrderExtra[] {
    return getOrderExtras(this.extras.tOptions, this.cart.ticked_extras)
  }

  /** Sets the extras that the shopper has ticked. */
  setOrderOptions(ticked: OrderExtra[]) {
    this.cart.ticked_extras = ticked
    this.onChange()
  }

  /** Sets the way of shipping that the shopper has chosen. */
  shippingOptionChanged(option?: ShippingOption) {
    this.shippingOption = option
    this.flow.shippingOption = option
    this.onChange()
  }

  /**
   * Chooses a way of shipping before the shopper does: the only one that is offered, or the one that the
   * shopper chose before, if the store still offers it.
   */
  preselectShippingOption() {
    const offered = this.cart.order.shippingOptions ?? []
    const wanted = this.shippingOption ?? this.flow.shippingOption
    const stillOffered = offered.find(({ code }) => code === wanted?.code)
    this.shippingOption = offered.length === 1 ? offered[0] : stillOffered
    this.onChange()
  }

  /**
   * Whether the form asks if the shopper wants to pay with store credit. Only some stores ask. All others use
   * as much of the shopper's credit as they can.
   */
  get asksForStoreCredit(): boolean {
    const { merchant } = this
    const { customerService } = this.flow
    if (!merchant?.user_defined_store_credit || this.cart.hasGiftCards()) return false
    return (
      customerService.canUseStoreCredits(merchant) &&
      customerService.canPayWithStoreCredits(merchant)
    )
  }

  get paysWithStoreCredit(): boolean {
    return this.flow.customerService.shouldUseStoreCredit(this.merchant)
  }

  acceptDeliveryFee() {
    this.hasAcceptedDeliveryFee = true
    this.onChange()
  }

  /** Sets whether the order is paid with store credit, as far as the credit is enough. */
  useStoreCredit(isWanted: boolean) {
    this.flow.customerService.setStoreCredit(isWanted)
    this.onChange()
  }

  /** Everything that the bill depends on, as a text. When the text changes, the order needs a new bill. */
  get billInputs(): string {
    const { customer, cart, shippingOption } = this
    const { offer_type, tip, coupon, products, delivery_window } = cart.generateCartStructure()
    const { id, street_address, apt, city, state, zipcode } = customer.default_address ?? {}
    return JSON.stringify([
      [offer_type, tip, coupon, products, delivery_window],
      cart.isPickup() ? [] : [id, street_address, apt, city, state, zipcode],
      this.paysWithStoreCredit,
      this.hasAcceptedDeliveryFee,
      shippingOption?.code,
      this.orderedExtras,
    ])
  }

  getTotals(): Promise<ApiResult<TotalsRecord>> {
    const { default_address: address } = this.customer
    return this.cart.getTotals(
      isBlank(address) ? {} : { address },
      this.paysWithStoreCredit,
      this.flow.sourceURL,
      this.shippingOption?.code,
      this.orderedExtras,
    )
  }
}

/*
 * Keeps the state of one checkout and a bill that follows it. start() signs a customer in, loads
 * the merchant, fills the cart and hands over to offer(), which loads options and times, picks the
 * first time through choose() and so reaches bill(). Answers can arrive after the shopper has
 * moved on, so offer() drops those for a replaced cart and bill() drops those of an older request.
 */
import { accepted } from '../../../../src/client/accepted'
import { orvix } from '../../../../src/client/orvix'
import type { MerchantRecord } from '../../../../src/client/records/merchant'
import type {
  OrderOption,
  OrderRecord,
  OrderWindow,
  PriceDescriptor,
  ShippingOption,
} from '../../../../src/client/records/order'
import { productOf } from '../../../../src/client/records/product'
import type { OfferType } from '../../../../src/client/records/search'
import { messages } from '../../../../src/common/message-service'
import { Cart } from '../../../../src/models/cart'
import {
  missingAnswers,
  type PaymentAnswers,
} from '../../../../src/shopper/checkout/payment-answers'
import { Tip } from '../../../../src/shopper/checkout/tip'
import { customerService } from '../../../../src/shopper/customer-service'
import { loginService } from '../../../../src/shopper/login-service'
import { latest } from '../../../../src/tools/latest'
import { refresh } from '../../../../src/view/refresh'
import { PROVIDENCE } from '../../../backend/shop/stores'
import { JUNE, JUNES_HOME } from '../../../shoppers'

const BOTTLES = ['vellorotta-barbera', 'torrebruna-crianza', 'verenna-vermentino']

/** Where June is about to order three bottles: it keeps what the pieces on the page tell it. */
export class Desk {
  /**
   * Has the type that start() later offers, so that first offer() keeps this cart and its
   * products.
   */
  cart = new Cart('delivery')
  store?: MerchantRecord
  tip?: Tip
  offered: OrderOption[] = []
  options: OrderOption[] = []
  shippingOption?: ShippingOption
  figures: PriceDescriptor[] = []
  isSubmitted = false
  /**
   * Calling it starts a new turn and returns a check that tells whether that turn is still the
   * newest one.
   */
  readonly #bills = latest()

  get customer() {
    return customerService().getCustomer()
  }

  /**
   * Puts the answers together anew at each read, so they follow the current cart. With shipping,
   * the address is shown with the prefix "Ship" and the order's shipping options are passed on;
   * with pickup, the address is hidden.
   */
  get answers(): PaymentAnswers {
    const { cart, shippingOption } = this
    return {
      customer: this.customer ?? {},
      showAddress: !cart.isPickup(),
      addressPrefix: { delivery: 'Deliver', shipping: 'Ship', pick_up: '' }[cart.offer_type],
      shippingOptions: cart.isShipping() ? cart.order.shippingOptions : undefined,
      shippingOption,
    }
  }

  async start() {
    // Must finish first, because the delivery times and the bill use the customer's default
    // address.
    await this.signIn()
    this.store = (await accepted(orvix().merchants.getDetails(PROVIDENCE)))?.merchant
    this.tip = new Tip({ choice: this.store?.tip_config?.default_delivery_tip }, amount => {
      // Looks up this.cart when the tip changes, so the amount also reaches a cart that has
      // replaced the first one.
      this.cart.setTip(amount)
      void this.bill()
    })
    const found = await accepted(
      orvix().products.list({ merchant_id: PROVIDENCE, ids: BOTTLES }).on(),
    )
    for (const product of (found ?? []).map(productOf)) {
      const option = product.merchants?.[0]?.product_options?.[0]
      // Adds two of each product: if all three ids are found, the cart holds six bottles.
      this.cart.addProduct({ ...product, option }, 2, true)
    }
    await this.offer('delivery')
  }

  private async signIn() {
    // A failed login counts as no login. Only then is a new customer created; a returning one
    // keeps the addresses already stored.
    if (
      await loginService()
        .cookieLogin(PROVIDENCE)
        .catch(() => null)
    )
      return
    // The time in the address keeps a new customer from clashing with one created earlier.
    const email = `june.${Date.now()}@shopper.example`
    const june = await customerService().createUser({ ...JUNE, email }, PROVIDENCE)
    const home = { title: 'Home', ...JUNES_HOME }
    await customerService().addDeliveryAddress(june!, home, { default_billing_address: true })
  }

  async offer(type: OfferType) {
    // Only a change of type makes a new cart. The same type keeps the old one, which makes this
    // method usable as a retry.
    if (type !== this.cart.offer_type) this.cart = Cart.fromOldCart(type, this.cart)
    const { cart } = this
    const order = cart.generateCartStructure()
    const extras = await accepted(orvix().getOrderOptions(PROVIDENCE, order))
    const times = await this.timesFor(type, order)
    // If the shopper goes from delivery to pickup while the times load, this.cart is already
    // another cart, and the late delivery times must not be chosen for it.
    if (cart !== this.cart) return
    this.offered = extras?.order_options ?? []
    if (cart.isPickup()) cart.pickup_days = times
    else cart.delivery_times = times
    const first = times?.[0]
    // A plain string is wrapped as the start of a window. Without times, as with shipping,
    // undefined is passed and choose() falls back to an empty window.
    this.choose(typeof first === 'string' ? { start: first } : first)
  }

  private timesFor(type: OfferType, order: OrderRecord) {
    const address = this.customer?.default_address
    if (type === 'delivery') return accepted(orvix().getDeliveryTimes(PROVIDENCE, address, order))
    if (type === 'pick_up') return accepted(orvix().getPickupDays(PROVIDENCE, order))
  }

  choose(window: Partial<OrderWindow> = {}) {
    const { cart } = this
    if (cart.isPickup()) Object.assign(cart, { pickupWindow: window, pickupDay: window.start })
    else cart.deliveryWindow = window
    void this.bill()
  }

  get times() {
    return this.cart.isPickup() ? this.cart.pickup_days : this.cart.delivery_times
  }

  get window() {
    return this.cart.isPickup() ? this.cart.pickupWindow : this.cart.deliveryWindow
  }

  async bill() {
    if (this.cart.isCartEmpty()) return
    // Taken before the await: if bill A is answered after the later bill B, A finds itself
    // outdated and leaves B's figures alone. Its errors are kept quiet in the same way.
    const isLatest = this.#bills()
    const { cart, customer, shippingOption, options } = this
    const address = customer?.default_address
    try {
      const bill = cart.getTotals({ address }, false, undefined, shippingOption?.code, options)
      const { price_descriptors = [] } = (await accepted(bill)) ?? {}
      if (isLatest()) this.figures = price_descriptors
    } catch (failure) {
      if (isLatest()) messages().error(failure)
    }
    refresh()
  }

  /**
   * Sets the flag first, which makes the page list the missing answers. The message appears only
   * if there are none.
   */
  submit() {
    this.isSubmitted = true
    if (!missingAnswers(this.answers).length) messages().success('Nothing is missing.')
  }
}

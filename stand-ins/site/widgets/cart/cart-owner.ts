import type { CartRequest } from '../../../../src/bridge/cart-calls'
import { accepted } from '../../../../src/client/accepted'
import { succeeded } from '../../../../src/client/api-result'
import type {
  OfferedWindow,
  PastOrder,
  PriceDescriptor,
} from '../../../../src/client/records/order'
import type { OfferType } from '../../../../src/client/records/search'
import { wordsFor } from '../../../../src/client/words-for'
// It remembers in storage: this script's own copy knows as much as the page's.
import { placement } from '../../../../src/models/placement'
import { latest } from '../../../../src/tools/latest'
import { refresh } from '../../../../src/view/refresh'
import { JUNE, JUNES_HOME } from '../../../shoppers'
import { hostPage } from '../../pieces/host-page'
import { step } from '../../pieces/step'

const { pellmoraWidget, Orvix, OrvixObjects } = hostPage
const { Cart, Customer } = OrvixObjects
const { call, register } = pellmoraWidget.utils.remote_function

const STORE = '64b0c7d1e2f3a4b5c6d7e801'

/** The one cart of a merchant's page: it answers all mirrors, and becomes an order here. */
export class CartOwner {
  cart = new Cart('pick_up')
  customer?: InstanceType<typeof Customer>
  /** When the store can have an order ready, and which of these the shopper chose. */
  windows: OfferedWindow[] = []
  window?: OfferedWindow
  figures: PriceDescriptor[] = []
  /** Whether the figures are those of the cart as it is now: nobody orders at another price. */
  isBilled = false
  history: PastOrder[] = []
  fault = ''
  busy = false
  readonly #bills = latest()

  async start() {
    register('Cart_dispatchAction', async ({ action_name, action_params }) => {
      if (action_name === 'ADD_TO_CART') this.add(action_params)
      if (action_name === 'REMOVE_FROM_CART') this.cart.removeProduct(action_params)
      return this.content
    })
    register('Cart_clearCart', async () => this.cart.clear())
    this.cart.onChange(cart => {
      this.cart = cart
      this.fault = ''
      call('Cart_cartContentChanged', this.content)
      this.bill()
    })
    this.customer = await Customer.fromCookie(STORE).catch(() => undefined)
    this.cart.loadFromRemote(STORE)
    const lost = this.customer && (await placement().lookUp(this.customer.id!, STORE))
    if (succeeded(lost)) await this.showHistory()
    else if (lost) this.fault = wordsFor(lost)
    await this.offer('pick_up')
  }

  /** Whether the last order got no answer, so that only the shopper can say whether to order again. */
  get isUnanswered(): boolean {
    const { customer } = this
    return customer ? placement().state(customer.id!, STORE) === 'unanswered' : false
  }

  get content() {
    const { cart } = this
    const { offer_type } = cart
    return { products: cart.getProductsList(), sub_total: cart.getSubTotal(), offer_type }
  }

  /** A refusal is told in every window, because any of them may have asked. */
  add(params: CartRequest) {
    try {
      this.cart.addProduct(params.product, params.quantity)
    } catch (refusal) {
      const { name, message } = refusal as Error
      this.fault = message
      call('Cart_addToCart_Error', { error: { name, message }, params, errorType: name })
      refresh()
    }
  }

  async offer(type: OfferType) {
    try {
      Cart.fromOldCart(type, this.cart)
      this.windows = []
      const order = this.cart.generateCartStructure()
      const { data = [] } = await (type === 'pick_up'
        ? Orvix.getPickupDays(STORE, order)
        : Orvix.getDeliveryTimes(STORE, this.customer?.default_address, order))
      if (this.cart.offer_type !== type) return
      this.windows = data.slice(0, 12)
      this.choose(this.windows[0])
    } catch (failure) {
      this.fault = wordsFor(failure)
      refresh()
    }
  }

  choose(window?: OfferedWindow) {
    const { cart } = this
    this.window = window
    const chosen = typeof window === 'object' ? window : { start: window }
    if (cart.isPickup()) Object.assign(cart, { pickupWindow: chosen, pickupDay: chosen.start })
    else cart.deliveryWindow = chosen
    this.bill()
  }

  async bill() {
    const isLatest = this.#bills()
    this.isBilled = false
    if (this.cart.isCartEmpty()) this.figures = []
    refresh()
    if (this.cart.isCartEmpty()) return
    try {
      const answer = await this.cart.getTotals({ address: this.customer?.default_address })
      if (!isLatest()) return
      if (answer.result !== 0) throw answer
      this.figures = answer.data?.price_descriptors ?? []
      this.isBilled = true
    } catch (failure) {
      if (!isLatest()) return
      this.figures = []
      this.fault ||= wordsFor(failure)
    }
    refresh()
  }

  signIn = step(this, async () => {
    const email = `june.${Date.now()}@shopper.example`
    const customer = await Customer.createUser({ ...JUNE, email }, STORE)
    await customer.addDeliveryAddress(JUNES_HOME)
    await customer.addCreditCard('visa-4242-12-2031')
    this.customer = customer
    this.bill()
  })

  place = step(this, () => this.order('generateOrder'))
  placeAgain = step(this, () => this.order('orderAgain'))

  async order(how: 'generateOrder' | 'orderAgain') {
    const { cart, customer } = this
    const token = customer?.creditCards[0]?.token
    const cardChoice = { type: 'token' as const, val: token }
    const ordered = new Map(cart.getProductsList().map(line => [line, line.quantity]))
    await accepted(cart[how](Customer.generateCustomer({ ...customer, cardChoice })))
    // Another window may have added a bottle meanwhile: that one is for the next order.
    const lines = cart.getProductsList()
    cart.clear()
    for (const line of lines) {
      const more = line.quantity - (ordered.get(line) ?? 0)
      if (more > 0) cart.addProduct(line, more)
    }
    await this.showHistory()
    await this.offer(cart.offer_type)
  }

  async showHistory() {
    const past = await Orvix.getOrderHistory(STORE).limit(3).skip(0).on()
    this.history = past.data ?? []
  }
}

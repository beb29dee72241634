import { tracker } from '../bridge/analytics/analytics-dispatcher'
import { isOutermost } from '../bridge/page/main-window'
import { getCurrentURL } from '../bridge/page/page-address'
import { call } from '../bridge/remote-function'
import { orvix } from '../client/orvix'
import type { ShippingOption } from '../client/records/order'
import type { OfferType } from '../client/records/search'
import { wordsFor } from '../client/words-for'
import { BaseWidgetController } from '../common/base-widget-controller'
import { leaveByEscape } from '../common/leave-by-escape'
import { messages } from '../common/message-service'
import { modals } from '../common/modal-service'
import { storage } from '../common/storage-service'
import { Cart } from '../models/cart'
import { openScheduler } from '../shopper/checkout/order-scheduler'
import { openPaymentWarning } from '../shopper/checkout/payment-warning'
import type { HeldCustomer } from '../shopper/customer-holder'
import { CustomerWidgetService } from '../shopper/customer-widget-service'
import { PaymentWidgetService } from '../shopper/payment-widget-service'
import { changed } from '../tools/changes'
import { unheard } from '../tools/unheard'
import { Outlet } from '../view/outlet'
import { States } from '../view/states'
import { CartHeader } from './cart/cart-header'
import { CartOwner } from './cart/cart-owner'
import { CartScreen } from './cart/cart-screen'
import { keepWishes } from './cart/keep-wishes'
import type { Checkout } from './checkout/checkout'
import type { CheckoutShell, CheckoutWarning, ConfirmedOrder } from './checkout/checkout-shell'
import { ConfirmationScreen } from './checkout/confirmation-screen'
import { chosenTime, offeredTimes } from './checkout/order-time'
import { OtherTabs } from './checkout/other-tabs'
import { PaymentScreen } from './checkout/payment-screen'
import { tellOfLostOrder } from './checkout/place-order'
import { saleOf } from './checkout/sale-of'
import { merchants } from './merchants-service'

interface CartStates {
  checkout: object
  paymentForm: object
  confirmation: { order?: ConfirmedOrder }
}

const TITLES: Record<keyof CartStates, string> = {
  checkout: 'Cart',
  paymentForm: 'Payment',
  confirmation: '',
}

const OFFER_TYPE = 'lastPurchaseOfferType'
const OFFER_TYPES: readonly (string | null | undefined)[] = ['pick_up', 'delivery', 'shipping']

/** The cart of a merchant's site and all that leads from there to an order, in a panel of its page. */
export class CartController extends BaseWidgetController<'Cart'> implements CheckoutShell {
  override readonly states = new States<CartStates>(
    {
      checkout: { url: '/checkout', view: () => <CartScreen shell={this} /> },
      paymentForm: { url: '/payment', view: () => <PaymentScreen shell={this} /> },
      confirmation: {
        url: '/confirmation',
        params: { order: undefined },
        view: ({ order }) => order && <ConfirmationScreen shell={this} order={order} />,
      },
    },
    { fallback: '/checkout' },
  )

  readonly customers = new CustomerWidgetService()
  readonly payments = new PaymentWidgetService()
  readonly owner: CartOwner
  private readonly otherTabs = new OtherTabs(this)
  sourceURL = orvix()._sanitizeUrl(getCurrentURL())
  temp_promo_code = ''
  shippingOption?: ShippingOption
  /** She was on her way to pay when she was asked to sign in, and has not turned away since. */
  private wantsToPay = false
  private lastShopperId = ''

  constructor(widgetName: 'Cart') {
    super(widgetName)
    this.owner = new CartOwner(this, this)
  }

  get sdkCart() {
    return this.owner.cart
  }

  get storedCart() {
    return this.owner.loading
  }

  override start() {
    super.start()
    // What a page needs that lies behind it is gone after a reload: it begins with the cart.
    this.states.before((to, from) => {
      const { order } = to.params as CartStates['confirmation']
      const isReady = to.name === 'checkout' || (from && this.customers.loggedIn())
      const isOrdered = to.name !== 'confirmation' || this.isHers(order)
      return isReady && isOrdered ? undefined : { name: 'checkout' }
    })
    this.states.after((to, from) => {
      if (from && to.name !== from.name) requestAnimationFrame(focusHeading)
    })
    leaveByEscape(this.closeCartWidget)
    // An order that goes out from another tab shows here, too.
    addEventListener('storage', changed)
    this.owner.answer()
    this.registerCall('goToLogin', async stayOpen => void this.logInUser(stayOpen))
    this.registerCall('customerChanged', async customer => this.know(customer))
    this.registerCall('customerLoggedOut', async () => this.know(null))
    this.registerCall('sourceURL', async origin => {
      tracker().trackEvent('sourceURL', origin)
      this.sourceURL = orvix()._sanitizeUrl(origin)
    })
    unheard(this.askWhoItIs())
    unheard(this.restoreOfferType())
    this.notifyReady()
  }

  /** This page may come long after the shopper has signed in. */
  private async askWhoItIs() {
    const customer = await call('Customer_getCustomer')
    if (this.customers.whoIsIt() === 'not known yet' && customer !== undefined) this.know(customer)
  }

  private know(customer: unknown) {
    const before = this.customers.getCustomer()?.id
    this.customers.updateCustomer(customer as HeldCustomer)
    this.forgetWishesOfOthers()
    const { current } = this.states
    if (this.customers.getCustomer()?.id !== before) {
      // What lies over the screen was the other one's, and so is an order that it shows.
      modals().hide()
      if (current?.name === 'confirmation') unheard(this.states.go('checkout'))
      this.lookForLostOrder()
    }
    this.goOnToPay()
  }

  /** Merchants' pages answer once she has signed in, or at once where they only show her the way. */
  private async signInToPay() {
    await this.makeCall('customerLogin', false)
    this.wantsToPay = true
    this.goOnToPay()
  }

  private goOnToPay() {
    const isAtCart = this.states.current?.name === 'checkout'
    if (!this.wantsToPay || !this.customers.loggedIn() || !isAtCart) return
    this.wantsToPay = false
    unheard(this.states.go('paymentForm'))
  }

  /**
   * Gifts and notes tell of people and doors; tips, extras and store credit are money. They wait for
   * whoever signs in again, and for nobody else.
   */
  private forgetWishesOfOthers() {
    const { id } = this.customers.getCustomer() ?? {}
    if (!id || id === this.lastShopperId) return
    if (this.lastShopperId) {
      const { sdkCart } = this
      keepWishes(new Cart(sdkCart.offer_type), sdkCart)
      Object.assign(sdkCart, { chosen_tip: undefined, ticked_options: [] })
      this.customers.setStoreCredit(false)
    }
    this.lastShopperId = id
  }

  private lookForLostOrder() {
    const { storeId } = this.owner
    if (storeId) unheard(tellOfLostOrder(this, storeId))
  }

  private async restoreOfferType() {
    const before = this.sdkCart
    const type = await storage().fetch(OFFER_TYPE)
    if (this.sdkCart === before && OFFER_TYPES.includes(type)) this.setOfferType(type as OfferType)
  }

  getMerchant = (id: string) => merchants().getMerchant(id)

  setOfferType(type: OfferType) {
    this.owner.setOfferType(type)
  }

  keepOfferType(type: OfferType) {
    unheard(storage().store(OFFER_TYPE, type))
  }

  /** Merchants' pages may also give a number, or none, which can come as an empty record. */
  useCoupon(name?: string | object) {
    this.temp_promo_code = typeof name === 'object' ? '' : String(name ?? '').trim()
    this.sdkCart.promo_code = this.temp_promo_code
  }

  /** The checkout needs the store first of all, and finds it here by then. */
  storeChanged(merchantId: string) {
    unheard(this.getMerchant(merchantId))
    this.otherTabs.catchUp()
    this.lookForLostOrder()
  }

  async goToCheckout() {
    tracker().trackEvent('GoToCheckout', 'GoToCheckout')
    this.tellPage('goToCheckout')
    await this.states.go('checkout')
  }

  toPaymentForm() {
    const { sdkCart } = this
    tracker().trackView('Checkout', 'checkout')
    tracker().beginCheckout(sdkCart.getProductsList())
    if (sdkCart.isCartEmpty()) return void messages().error('Please add products to the cart')
    try {
      // Nobody brings or sends a gift card.
      if (sdkCart.hasGiftCards()) this.setOfferType('pick_up')
    } catch (refusal) {
      return void messages().error(wordsFor(refusal))
    }
    if (this.customers.loggedIn()) unheard(this.states.go('paymentForm', {}, { reload: true }))
    else unheard(this.signInToPay())
    this.tellPage('goToPayment')
  }

  readonly logInUser = (stayOpen?: boolean) => {
    unheard(this.makeCall('customerLogin', stayOpen))
  }

  readonly logOutUser = () => unheard(this.customers.logout())

  readonly closeCartWidget = () => {
    this.wantsToPay = false
    this.tellPage('closeUs')
    // The next time it opens for the next order.
    if (this.states.current?.name === 'confirmation') unheard(this.states.go('checkout'))
  }

  /** Opened by itself this page has nothing around it, and would hear its own words. */
  private tellPage(message: 'goToCheckout' | 'goToPayment' | 'closeUs') {
    if (!isOutermost()) unheard(this.makeCall(message))
  }

  /** The account's page finds out by itself when it is refused something. */
  lookWhoIsIn() {
    const { merchantId: id } = this.sdkCart
    const request = { action_name: 'reloadMerchantData', action_params: { id } } as const
    unheard(call('Customer_dispatchAction', request))
  }

  openScheduler(checkout: Checkout) {
    openScheduler(() => ({
      times: offeredTimes(this.sdkCart),
      problem: checkout.timesProblem,
      retry: () => void checkout.loadTimes(),
      chosen: chosenTime(this.sdkCart),
      allowFutureOrders: checkout.merchant?.allow_future_orders,
      onSelect: window => checkout.chooseTime(window),
    }))
  }

  warn({ ways, title, subtitle, message, viewId }: CheckoutWarning) {
    return openPaymentWarning(ways, title, subtitle, message, viewId)
  }

  confirm(order: ConfirmedOrder) {
    this.otherTabs.tell(order)
    if (!this.isHers(order)) messages().success('We’ve received your order.')
    // The way back leads to the cart: what has been ordered is not paid for again.
    const replace = this.states.current?.name === 'paymentForm'
    unheard(this.states.go('confirmation', { order }, { replace }))
    if (!isOutermost()) unheard(this.makeCall('transactionSuccess', saleOf(order)))
  }

  /** Whoever has signed out since sees no order, nor does the next one, also by the way back. */
  private isHers(order?: ConfirmedOrder): boolean {
    return order !== undefined && order.customer.id === this.customers.getCustomer()?.id
  }

  override view() {
    const { current } = this.states
    return (
      <div class="pm-screen">
        <CartHeader
          title={TITLES[current?.name ?? 'checkout']}
          customers={this.customers}
          onLogin={() => this.logInUser(true)}
          onLogout={this.logOutUser}
          onClose={this.closeCartWidget}
        />
        <Outlet states={this.states} />
      </div>
    )
  }
}

/** Whoever goes on by keyboard or by ear begins at the top of the new screen. */
function focusHeading() {
  const headings = document.querySelectorAll<HTMLElement>('h1, h2')
  const heading = [...headings].find(({ textContent }) => textContent)
  // The merchant's page around us keeps its focus.
  if (!heading || !document.hasFocus()) return
  heading.tabIndex = -1
  heading.focus()
}

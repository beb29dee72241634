import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { SubscriptionSuccessData } from '../bridge/cart-calls'
import type { ClubRequestData } from '../bridge/widget-calls'
import type { WidgetEnd } from '../bridge/widget-end'
import { failureText } from '../client/failure-text'
import type { ShippingOption } from '../client/records/order'
import type { OfferType } from '../client/records/search'
import type { ClubHost, NewSubscription } from '../clubs/club-host'
import { messages } from '../common/message-service'
import { modals } from '../common/modal-service'
import { storage } from '../common/storage-service'
import { type CartQuantities, quantityIn } from '../models/cart-posts'
import { merchants } from '../models/merchants-service'
import { isPageCovered } from '../pieces/layer'
import type { ToastHandle } from '../pieces/toast'
import { offerTypesOf, preferredOfferType } from '../shopper/checkout/offer-types'
import { inBackground } from '../tools/in-background'
import { CartOwner } from './cart/cart-owner'
import { type CartHost, type OrderStates, PAYMENT } from './cart-host'
import type { CheckoutShell, ConfirmedOrder } from './checkout/checkout-shell'
import { completeLostOrder } from './checkout/lost-order'
import { OrderTabs } from './checkout/order-tabs'
import { transactionDataOf } from './checkout/transaction-data-of'

type Goal = () => Promise<unknown>

const OFFER_TYPE = 'lastPurchaseOfferType'
/** What shows something that one shopper has done, and nobody after her. */
const HERS: readonly (keyof OrderStates)[] = [
  'confirmation',
  'wineClubConfirmation',
  'wineClubSubscriptionInfo',
]
const OFFER_TYPES: readonly (string | null | undefined)[] = ['pick_up', 'delivery', 'shipping']

/** What stays while the screens between a full cart and a placed order come and go. */
export class ShellState implements CheckoutShell, ClubHost {
  readonly owner: CartOwner
  private readonly otherTabs = new OrderTabs(this)
  temp_promo_code = ''
  shippingOption?: ShippingOption
  /** Where she was going when she was asked to sign in, if she has not turned away since. */
  private goal?: Goal
  private shopperId?: string
  /** What was in the cart when she went on from there to pay. */
  private seen?: CartQuantities
  private news?: ToastHandle

  constructor(
    wire: WidgetEnd<'Cart'>,
    readonly around: CartHost,
  ) {
    this.owner = new CartOwner(wire, this)
  }

  get sdkCart() {
    return this.owner.cart
  }

  get storedCart() {
    return this.owner.loading
  }

  get customers() {
    return this.around.customers
  }

  get payments() {
    return this.around.payments
  }

  get sourceURL() {
    return this.around.sourceURL
  }

  start() {
    this.owner.answerCalls()
    this.customers.onChange(() => this.followShopper())
    inBackground(this.restoreOfferType())
  }

  private followShopper() {
    const { id } = this.customers.getCustomer() ?? {}
    const before = this.shopperId
    if (id !== before) {
      this.shopperId = id
      this.owner.setShopper(id)
      // What lies over the screen was the other one's, and so is an order that it shows. Who has just
      // signed in may have gone on before this is heard: all of that is her own.
      if (before) {
        modals().hideIfDismissable()
        if (HERS.some(name => this.shows(name))) this.goBack()
      }
      this.lookForLostOrder()
    }
    this.goOn()
  }

  private shows(state: keyof OrderStates): boolean {
    return this.around.states.current?.name === state
  }

  get showsPayment(): boolean {
    return PAYMENT.some(name => this.shows(name))
  }

  private async signInFor(goal: Goal) {
    await this.around.signIn(goal)
    // Where she has been led away from the cart, she is led on from there.
    this.goal = this.shows('checkout') ? goal : undefined
    this.goOn()
  }

  private goOn() {
    const { goal } = this
    if (!goal || !this.customers.loggedIn() || !this.shows('checkout')) return
    this.goal = undefined
    inBackground(goal())
  }

  private lookForLostOrder() {
    const { storeId } = this.owner
    if (storeId) inBackground(completeLostOrder(this, storeId))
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
    inBackground(storage().store(OFFER_TYPE, type))
  }

  /** Merchants' pages may also give a number, or none, which can come as an empty record. */
  useCoupon(name?: string | object) {
    this.temp_promo_code = typeof name === 'object' ? '' : String(name ?? '').trim()
    this.sdkCart.promo_code = this.temp_promo_code
  }

  /** The checkout needs the store first of all, and finds it here by then. */
  storeChanged(merchantId: string) {
    inBackground(this.getMerchant(merchantId))
    this.otherTabs.takeMissedOrder()
    this.lookForLostOrder()
  }

  async goToCheckout() {
    // It may have been told while the cart was closed. Whoever opens it looks at it.
    this.news?.close()
    tracker().trackEvent('GoToCheckout', 'GoToCheckout')
    this.around.notifySite('goToCheckout')
    // It may have come through while the cart was closed: an empty one would say nothing of it. Under
    // the app's own header she sees it, and means the cart.
    const isConfirmed = this.shows('confirmation') || this.shows('wineClubConfirmation')
    const isSeen = this.around.headerLeadsBack
    if (isConfirmed && !isSeen && this.sdkCart.isCartEmpty()) return
    inBackground(this.useOfferedType())
    // Whoever is led away from the payment is not led back there by the way on from the cart.
    await this.around.states.go('checkout', {}, { replace: this.showsPayment })
  }

  /** A store without delivery sells in the first of its ways, where it doesn't offer the chosen one. */
  private async useOfferedType() {
    const { merchant_id: storeId } = this.owner.content
    if (!storeId) return
    const store = await this.getMerchant(storeId)
    if (store.delivery || this.owner.content.merchant_id !== storeId) return
    this.setOfferType(preferredOfferType(this.sdkCart.offer_type, offerTypesOf(store)))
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
      return void messages().error(failureText(refusal))
    }
    this.markItemsSeen(sdkCart.getCartItems())
    const { states } = this.around
    if (this.customers.loggedIn()) inBackground(states.go('paymentForm', {}, { reload: true }))
    else inBackground(this.signInFor(() => states.go('paymentForm')))
    this.around.notifySite('goToPayment')
  }

  /** From the payment to the cart: not a step of which anybody else hears. */
  goBack() {
    inBackground(this.around.states.go('checkout', {}, { replace: true }))
  }

  markItemsSeen(items: CartQuantities) {
    this.seen = items
  }

  get hasUnseenItems(): boolean {
    const { seen } = this
    // What she has opened comes first: she may be typing the number of a card.
    if (!seen || isPageCovered()) return false
    const items = this.sdkCart.getCartItems()
    return items.some(({ option_id, quantity }) => quantity > quantityIn(seen, option_id))
  }

  showUnseenItems() {
    this.goBack()
    this.news = messages().warning(
      'There is more in your cart now. Please look at it before you pay.',
    )
  }

  readonly continueShopping = () => {
    this.goal = undefined
    this.around.returnToShop()
  }

  openClub(screen: 'wineClubCheckout' | 'wineClubSubscriptionInfo', club: ClubRequestData) {
    const { states } = this.around
    const open: Goal = () =>
      states.go(screen, club, { reload: true, replace: this.shows('wineClubCheckout') })
    inBackground(this.customers.loggedIn() ? open() : this.signInFor(open))
  }

  showNewMembership(data: NewSubscription, sale: SubscriptionSuccessData) {
    const replace = this.shows('wineClubCheckout')
    inBackground(this.around.states.go('wineClubConfirmation', { data }, { replace }))
    this.around.notifySiteOfSubscription(sale)
  }

  reloadShopper() {
    this.around.reloadShopper(this.sdkCart.merchantId || this.owner.storeId)
  }

  showConfirmation(order: ConfirmedOrder) {
    this.owner.deviceCarts.remove(order.lines[0]?.merchant_id ?? '')
    this.otherTabs.sendOrder(order)
    if (!this.belongsToShopper(order)) messages().success('We’ve received your order.')
    // The way back leads to the cart: what has been ordered is not paid for again.
    const replace = this.showsPayment
    inBackground(this.around.states.go('confirmation', { order }, { replace }))
    this.around.notifySiteOfSale(transactionDataOf(order))
    // She has spent store credit, or earned some.
    this.reloadShopper()
  }

  /** Whoever has signed out since sees no order, nor does the next one, also by the way back. */
  belongsToShopper(order?: { customer: { id?: string } }): boolean {
    return order !== undefined && order.customer.id === this.customers.getCustomer()?.id
  }
}

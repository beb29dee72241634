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
import { OrderBroadcast } from './checkout/order-broadcast'
import { transactionDataOf } from './checkout/transaction-data-of'

type Navigation = () => Promise<unknown>

/** Storage key. */
const OFFER_TYPE = 'lastPurchaseOfferType'
/** Screens that show what one shopper has done, and that no other shopper may see. */
const PERSONAL_SCREENS: readonly (keyof OrderStates)[] = [
  'confirmation',
  'wineClubConfirmation',
  'wineClubSubscriptionInfo',
]
const OFFER_TYPES: readonly (string | null | undefined)[] = ['pick_up', 'delivery', 'shipping']

/**
 * Leads the shopper from the cart to a placed order, or into a wine club, and keeps what several of these
 * screens need. What the phone app and merchants' sites do differently is in `CartHost`.
 */
export class ShellState implements CheckoutShell, ClubHost {
  readonly owner: CartOwner
  private readonly broadcast = new OrderBroadcast(this)
  temp_promo_code = ''
  shippingOption?: ShippingOption
  /** Leads on to the screen for which the shopper was asked to sign in. */
  private afterSignIn?: Navigation
  private shopperId?: string
  /** What was in the cart when the shopper went on to pay. */
  private seenItems?: CartQuantities
  private cartWarning?: ToastHandle

  constructor(
    wire: WidgetEnd<'Cart'>,
    readonly host: CartHost,
  ) {
    this.owner = new CartOwner(wire, this)
  }

  get sdkCart() {
    return this.owner.cart
  }

  get cartLoaded() {
    return this.owner.loading
  }

  get customers() {
    return this.host.customers
  }

  get payments() {
    return this.host.payments
  }

  get sourceURL() {
    return this.host.sourceURL
  }

  start() {
    this.owner.answerCalls()
    this.customers.onChange(() => this.updateShopper())
    inBackground(this.restoreOfferType())
  }

  private updateShopper() {
    const { id } = this.customers.getCustomer() ?? {}
    const previousId = this.shopperId
    if (id !== previousId) {
      this.shopperId = id
      this.owner.setShopper(id)
      // Another shopper must not see the pop-ups and orders of the previous one. A guest who has signed in
      // keeps what she has opened.
      if (previousId) {
        modals().hideIfDismissable()
        if (PERSONAL_SCREENS.some(name => this.shows(name))) this.goBack()
      }
      this.findLostOrder()
    }
    this.goOnIfSignedIn()
  }

  private shows(state: keyof OrderStates): boolean {
    return this.host.states.current?.name === state
  }

  get showsPayment(): boolean {
    return PAYMENT.some(name => this.shows(name))
  }

  private async signInFor(goOn: Navigation) {
    await this.host.signIn(goOn)
    // If the cart is no longer shown, the sign-in itself leads on, as in the phone app.
    this.afterSignIn = this.shows('checkout') ? goOn : undefined
    this.goOnIfSignedIn()
  }

  private goOnIfSignedIn() {
    const { afterSignIn } = this
    if (!afterSignIn || !this.customers.loggedIn() || !this.shows('checkout')) return
    this.afterSignIn = undefined
    inBackground(afterSignIn())
  }

  private findLostOrder() {
    const { storeId } = this.owner
    if (storeId) inBackground(completeLostOrder(this, storeId))
  }

  private async restoreOfferType() {
    const cart = this.sdkCart
    const type = await storage().fetch(OFFER_TYPE)
    if (this.sdkCart === cart && OFFER_TYPES.includes(type)) this.setOfferType(type as OfferType)
  }

  getMerchant = (id: string) => merchants().getMerchant(id)

  setOfferType(type: OfferType) {
    this.owner.setOfferType(type)
  }

  keepOfferType(type: OfferType) {
    inBackground(storage().store(OFFER_TYPE, type))
  }

  /** Merchants' pages may also pass a number, or no code, which can arrive as an empty object. */
  useCoupon(name?: string | object) {
    this.temp_promo_code = typeof name === 'object' ? '' : String(name ?? '').trim()
    this.sdkCart.promo_code = this.temp_promo_code
  }

  /** Loads the store ahead for the checkout, and looks for orders there that this page has missed. */
  storeChanged(merchantId: string) {
    inBackground(this.getMerchant(merchantId))
    this.broadcast.takeMissedOrder()
    this.findLostOrder()
  }

  async goToCheckout() {
    // The shopper looks at the cart now, as the warning has asked her to.
    this.cartWarning?.close()
    tracker().trackEvent('GoToCheckout', 'GoToCheckout')
    this.host.notifySite('goToCheckout')
    // On a merchant's site, the order may have been confirmed while the cart was closed. The confirmation
    // stays, as an empty cart would say nothing of the order. In the phone app the shopper has seen it.
    const isConfirmed = this.shows('confirmation') || this.shows('wineClubConfirmation')
    const isSeen = this.host.headerLeadsBack
    if (isConfirmed && !isSeen && this.sdkCart.isCartEmpty()) return
    inBackground(this.useOfferedType())
    // The cart replaces the payment in the history: the back button must not lead there again.
    await this.host.states.go('checkout', {}, { replace: this.showsPayment })
  }

  /** At a store without delivery, replaces an offer type that the store doesn't have by its first one. */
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
      // Gift cards are neither delivered nor shipped.
      if (sdkCart.hasGiftCards()) this.setOfferType('pick_up')
    } catch (refusal) {
      return void messages().error(failureText(refusal))
    }
    this.markItemsSeen(sdkCart.getCartItems())
    const { states } = this.host
    if (this.customers.loggedIn()) inBackground(states.go('paymentForm', {}, { reload: true }))
    else inBackground(this.signInFor(() => states.go('paymentForm')))
    this.host.notifySite('goToPayment')
  }

  /** Leads from the payment to the cart, without telling the merchant's page. */
  goBack() {
    inBackground(this.host.states.go('checkout', {}, { replace: true }))
  }

  markItemsSeen(items: CartQuantities) {
    this.seenItems = items
  }

  get hasUnseenItems(): boolean {
    const { seenItems } = this
    // An open pop-up must not be interrupted: the shopper may be typing the number of her card.
    if (!seenItems || isPageCovered()) return false
    const items = this.sdkCart.getCartItems()
    return items.some(({ option_id, quantity }) => quantity > quantityIn(seenItems, option_id))
  }

  showUnseenItems() {
    this.goBack()
    this.cartWarning = messages().warning(
      'There is more in your cart now. Please look at it before you pay.',
    )
  }

  readonly continueShopping = () => {
    this.afterSignIn = undefined
    this.host.returnToShop()
  }

  openClub(screen: 'wineClubCheckout' | 'wineClubSubscriptionInfo', club: ClubRequestData) {
    const { states } = this.host
    const open: Navigation = () =>
      states.go(screen, club, { reload: true, replace: this.shows('wineClubCheckout') })
    inBackground(this.customers.loggedIn() ? open() : this.signInFor(open))
  }

  showNewMembership(data: NewSubscription, sale: SubscriptionSuccessData) {
    const replace = this.shows('wineClubCheckout')
    inBackground(this.host.states.go('wineClubConfirmation', { data }, { replace }))
    this.host.notifySiteOfSubscription(sale)
  }

  reloadShopper() {
    this.host.reloadShopper(this.sdkCart.merchantId || this.owner.storeId)
  }

  showConfirmation(order: ConfirmedOrder) {
    this.owner.deviceCarts.remove(order.lines[0]?.merchant_id ?? '')
    this.broadcast.announce(order)
    if (!this.belongsToShopper(order)) messages().success('We’ve received your order.')
    // The confirmation replaces the payment in the history: the back button leads to the cart.
    const replace = this.showsPayment
    inBackground(this.host.states.go('confirmation', { order }, { replace }))
    this.host.notifySiteOfSale(transactionDataOf(order))
    // The order has changed the shopper's store credit.
    this.reloadShopper()
  }

  /** Only the shopper who has placed an order may see it, even if the back button leads to it. */
  belongsToShopper(order?: { customer: { id?: string } }): boolean {
    return order !== undefined && order.customer.id === this.customers.getCustomer()?.id
  }
}

import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { SubscriptionSuccessData } from '../bridge/cart-calls'
import type { ClubRequestData } from '../bridge/widget-calls'
import type { WidgetEndpoint } from '../bridge/widget-endpoint'
import { failureText } from '../client/failure-text'
import type { ShippingOption } from '../client/records/order'
import type { OfferType } from '../client/records/search'
import type { ClubHost, NewSubscription } from '../clubs/club-host'
import { messages } from '../common/message-service'
import { modals } from '../common/modal-service'
import { storage } from '../common/storage-service'
import { type CartQuantities, quantityIn } from '../models/cart-posts'
import { merchantsService } from '../models/merchants-service'
import { isPageCovered } from '../pieces/layer'
import type { ToastHandle } from '../pieces/toast'
import { offerTypesOf, preferredOfferType } from '../shopper/checkout/offer-types'
import { inBackground } from '../tools/in-background'
import { CartOwner } from './cart/cart-owner'
import { type CartHost, type OrderScreens, PAYMENT_SCREENS } from './cart-host'
import type { CheckoutFlow, ConfirmedOrder } from './checkout/checkout-flow'
import { recoverLostOrder } from './checkout/lost-order'
import { OrderBroadcast } from './checkout/order-broadcast'
import { transactionDataOf } from './checkout/transaction-data-of'

type Navigation = () => Promise<unknown>

/** Storage key of the offer type (delivery, pick-up or shipping) that the shopper chose last. */
const LAST_OFFER_TYPE_KEY = 'lastPurchaseOfferType'
/** Screens with the order or the membership of one shopper, which nobody else may see. */
const PERSONAL_SCREENS: readonly (keyof OrderScreens)[] = [
  'confirmation',
  'wineClubConfirmation',
  'wineClubSubscriptionInfo',
]
const OFFER_TYPES: readonly (string | null | undefined)[] = ['pick_up', 'delivery', 'shipping']

/**
 * The order flow: everything that the screens from the cart to a placed order share, like the cart and the
 * shopper, and the methods that lead from one screen to the next. The screens of wine clubs use this object, too.
 * What the phone app and merchants' sites do in different ways is in `CartHost`.
 */
export class ShellState implements CheckoutFlow, ClubHost {
  readonly cartOwner: CartOwner
  private readonly orderBroadcast = new OrderBroadcast(this)
  temp_promo_code = ''
  shippingOption?: ShippingOption
  /** Opens the screen for which the shopper was asked to sign in. */
  private afterSignIn?: Navigation
  private shopperId?: string
  /** What was in the cart when the shopper went on to pay. */
  private seenItems?: CartQuantities
  private cartWarning?: ToastHandle

  constructor(
    /** Calls the merchant's page, and receives its calls. */
    merchantPage: WidgetEndpoint<'Cart'>,
    readonly hostPage: CartHost,
  ) {
    this.cartOwner = new CartOwner(merchantPage, this)
  }

  get sdkCart() {
    return this.cartOwner.cart
  }

  get pendingCartLoad() {
    return this.cartOwner.pendingLoad
  }

  get customerService() {
    return this.hostPage.customerService
  }

  get paymentActions() {
    return this.hostPage.paymentActions
  }

  get sourceURL() {
    return this.hostPage.sourceURL
  }

  start() {
    this.cartOwner.answerCalls()
    this.customerService.onChange(() => this.updateShopper())
    inBackground(this.restoreOfferType())
  }

  private updateShopper() {
    const { id } = this.customerService.getCustomer() ?? {}
    const previousId = this.shopperId
    if (id !== previousId) {
      this.shopperId = id
      this.cartOwner.setShopper(id)
      // Closes the previous shopper's pop-ups and order, which the next one must not see. When a guest
      // signs in, everything that she has opened stays.
      if (previousId) {
        modals().hideIfDismissable()
        if (PERSONAL_SCREENS.some(name => this.shows(name))) this.goBack()
      }
      this.checkForLostOrder()
    }
    this.goOnIfSignedIn()
  }

  private shows(state: keyof OrderScreens): boolean {
    return this.hostPage.states.current?.name === state
  }

  get showsPayment(): boolean {
    return PAYMENT_SCREENS.some(name => this.shows(name))
  }

  private async signInFor(goOn: Navigation) {
    await this.hostPage.signIn(goOn)
    // If the sign-in has replaced the cart's screen, as in the phone app, the sign-in itself leads on to the
    // next screen.
    this.afterSignIn = this.shows('checkout') ? goOn : undefined
    this.goOnIfSignedIn()
  }

  private goOnIfSignedIn() {
    const { afterSignIn } = this
    if (!afterSignIn || !this.customerService.loggedIn() || !this.shows('checkout')) return
    this.afterSignIn = undefined
    inBackground(afterSignIn())
  }

  private checkForLostOrder() {
    const { storeId } = this.cartOwner
    if (storeId) inBackground(recoverLostOrder(this, storeId))
  }

  private async restoreOfferType() {
    const cart = this.sdkCart
    const type = await storage().fetch(LAST_OFFER_TYPE_KEY)
    if (this.sdkCart === cart && OFFER_TYPES.includes(type)) this.setOfferType(type as OfferType)
  }

  getMerchant = (id: string) => merchantsService().getMerchant(id)

  setOfferType(type: OfferType) {
    this.cartOwner.setOfferType(type)
  }

  rememberOfferType(type: OfferType) {
    inBackground(storage().store(LAST_OFFER_TYPE_KEY, type))
  }

  /**
   * Merchants' pages may pass the promo code as a number. To clear the code they may pass nothing, which
   * can arrive here as an empty object.
   */
  useCoupon(name?: string | object) {
    this.temp_promo_code = typeof name === 'object' ? '' : String(name ?? '').trim()
    this.sdkCart.promo_code = this.temp_promo_code
  }

  /**
   * Loads the store's record, which the checkout needs, and looks for orders at this store that the page
   * has missed.
   */
  storeChanged(merchantId: string) {
    inBackground(this.getMerchant(merchantId))
    this.orderBroadcast.removeOrderedElsewhere()
    this.checkForLostOrder()
  }

  /** Opens the cart, which is the state `checkout`. The checkout itself is `paymentForm`. */
  async goToCheckout() {
    // Closes the warning that has asked the shopper to look at the cart, because she does that now.
    this.cartWarning?.close()
    tracker().trackEvent('GoToCheckout', 'GoToCheckout')
    this.hostPage.notifySiteOfNavigation('goToCheckout')
    // Leaves a confirmation on the screen instead of showing an empty cart. On a merchant's site the cart's
    // panel may have been closed when the order was confirmed, and the shopper has not seen the
    // confirmation yet. In the phone app she has.
    const isConfirmed = this.shows('confirmation') || this.shows('wineClubConfirmation')
    const isSeen = this.hostPage.headerLeadsBack
    if (isConfirmed && !isSeen && this.sdkCart.isCartEmpty()) return
    inBackground(this.correctOfferType())
    // Replaces the payment in the history, so that the back button doesn't lead there again.
    await this.hostPage.states.go('checkout', {}, { replace: this.showsPayment })
  }

  /**
   * For stores without delivery: if the cart has an offer type that the store lacks, changes it to one that
   * the store has.
   */
  private async correctOfferType() {
    const { merchant_id: storeId } = this.cartOwner.content
    if (!storeId) return
    const store = await this.getMerchant(storeId)
    if (store.delivery || this.cartOwner.content.merchant_id !== storeId) return
    this.setOfferType(preferredOfferType(this.sdkCart.offer_type, offerTypesOf(store)))
  }

  toPaymentForm() {
    const { sdkCart } = this
    tracker().trackView('Checkout', 'checkout')
    tracker().beginCheckout(sdkCart.getProductsList())
    if (sdkCart.isCartEmpty()) return void messages().error('Please add products to the cart')
    try {
      // Gift cards are neither delivered nor shipped, so the backend gets them as a pick-up.
      if (sdkCart.hasGiftCards()) this.setOfferType('pick_up')
    } catch (refusal) {
      return void messages().error(failureText(refusal))
    }
    this.markItemsSeen(sdkCart.getCartItems())
    const { states } = this.hostPage
    if (this.customerService.loggedIn())
      inBackground(states.go('paymentForm', {}, { reload: true }))
    else inBackground(this.signInFor(() => states.go('paymentForm')))
    this.hostPage.notifySiteOfNavigation('goToPayment')
  }

  /** Shows the cart again. Unlike `goToCheckout`, this tells the merchant's page nothing. */
  goBack() {
    inBackground(this.hostPage.states.go('checkout', {}, { replace: true }))
  }

  markItemsSeen(items: CartQuantities) {
    this.seenItems = items
  }

  get hasUnseenItems(): boolean {
    const { seenItems } = this
    // Waits while a pop-up is open: the shopper may be typing the number of her card.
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
    this.hostPage.returnToShop()
  }

  openClub(screen: 'wineClubCheckout' | 'wineClubSubscriptionInfo', club: ClubRequestData) {
    const { states } = this.hostPage
    const open: Navigation = () =>
      states.go(screen, club, { reload: true, replace: this.shows('wineClubCheckout') })
    inBackground(this.customerService.loggedIn() ? open() : this.signInFor(open))
  }

  showNewMembership(data: NewSubscription, sale: SubscriptionSuccessData) {
    const replace = this.shows('wineClubCheckout')
    inBackground(this.hostPage.states.go('wineClubConfirmation', { data }, { replace }))
    this.hostPage.notifySiteOfSubscription(sale)
  }

  reloadShopper() {
    this.hostPage.reloadShopper(this.sdkCart.merchantId || this.cartOwner.storeId)
  }

  announceOrder(order: ConfirmedOrder) {
    this.cartOwner.deviceCarts.remove(order.lines[0]?.merchant_id ?? '')
    this.orderBroadcast.announce(order)
    if (!this.belongsToShopper(order)) messages().success('We’ve received your order.')
    // Replaces the payment in the history, so that the back button leads to the cart.
    const replace = this.showsPayment
    inBackground(this.hostPage.states.go('confirmation', { order }, { replace }))
    this.hostPage.notifySiteOfSale(transactionDataOf(order))
    // The order has changed the shopper's store credit, so her data is loaded again.
    this.reloadShopper()
  }

  /**
   * Whether the current shopper has placed this order. Nobody else may see it, even if the back button
   * leads to its confirmation.
   */
  belongsToShopper(order?: { customer: { id?: string } }): boolean {
    return order !== undefined && order.customer.id === this.customerService.getCustomer()?.id
  }
}

import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { SubscriptionSuccessData } from '../bridge/cart-calls'
import { call } from '../bridge/remote-function'
import type { ClubRequestData } from '../bridge/widget-calls'
import type { WidgetEndpoint } from '../bridge/widget-endpoint'
import type { ShippingOption } from '../client/records/order'
import type { OfferType } from '../client/records/search'
import type { ClubHost, NewSubscription } from '../clubs/club-host'
import { messages } from '../common/message-service'
import { modals } from '../common/modal-service'
import { storage } from '../common/storage-service'
import { type CartQuantities, cartSender, quantityIn } from '../models/cart-sender'
import { merchantsService } from '../models/merchants-service'
import { isPageCovered } from '../pieces/layer'
import type { ToastHandle } from '../pieces/toast'
import { chooseOfferType, getOfferTypes } from '../shopper/checkout/offer-types'
import { inBackground } from '../tools/in-background'
import { waitAtMost } from '../tools/wait-at-most'
import { CartService } from './cart/cart-service'
import { catchUpOnWayBack } from './cart/catch-up-on-way-back'
import { type CartHost, type OrderScreens, PAYMENT_SCREENS } from './cart-host'
import type { CheckoutFlow, ConfirmedOrder } from './checkout/checkout-flow'
import { OrderBroadcast } from './checkout/order-broadcast'

type OpenScreen = () => Promise<unknown>

const LAST_OFFER_TYPE_KEY = 'lastPurchaseOfferType'
/** Screens with one shopper's order or membership, which nobody else may see. */
const PERSONAL_SCREENS: readonly (keyof OrderScreens)[] = [
  'confirmation',
  'wineClubConfirmation',
  'wineClubSubscriptionInfo',
]
/** Timeout in ms: a page without an account never answers who is signed in. */
const SESSION_TIMEOUT_MS = 5_000
const OFFER_TYPES: readonly (string | null | undefined)[] = ['pick_up', 'delivery', 'shipping']

/**
 * The order flow: what all screens from the cart to a placed order share, like the cart, the shopper, and the
 * ways to the next screen. What differs between the phone app and merchants' sites is in `CartHost`.
 */
export class ShellState implements CheckoutFlow, ClubHost {
  readonly cartService: CartService
  private readonly orderBroadcast = new OrderBroadcast(this)
  /** The promo code in the text field, applied or not. */
  temp_promo_code = ''
  shippingOption?: ShippingOption
  /** Opens the screen for which the shopper was asked to sign in. */
  private afterSignIn?: OpenScreen
  private shopperId?: string
  /** The content of the cart that the shopper has already seen. */
  private seenItems?: CartQuantities
  private cartWarning?: ToastHandle

  constructor(
    merchantPage: WidgetEndpoint<'Cart'>,
    /** The page that shows the screens: the cart's page on a merchant's site, or the phone app. */
    readonly page: CartHost,
  ) {
    this.cartService = new CartService(merchantPage, this)
  }

  /** A change of the offer type, like pick-up instead of delivery, can replace this object. */
  get sdkCart() {
    return this.cartService.cart
  }

  get pendingCartLoad() {
    return this.cartService.pendingLoad
  }

  get customerService() {
    return this.page.customerService
  }

  /** Adds cards to the shopper's account: typed, read by the camera, or from the phone's wallet. */
  get cardActions() {
    return this.page.cardActions
  }

  /** The address of the page from which the shopper came. */
  get sourceURL() {
    return this.page.sourceURL
  }

  start() {
    this.cartService.answerCartCalls()
    cartSender().isStillSignedIn = this.reloadAccount
    catchUpOnWayBack(this.cartService)
    this.customerService.onChange(() => this.updateShopper())
    inBackground(this.restoreOfferType())
  }

  private updateShopper() {
    const { id } = this.customerService.getCustomer() ?? {}
    const previousId = this.shopperId
    // The cart also has to know if nobody is signed in.
    if (this.customerService.signInStatus() !== 'unknown') this.cartService.setShopper(id)
    if (id !== previousId) {
      this.shopperId = id
      // Closes the previous shopper's pop-ups and order, which the next shopper must not see. When a guest
      // signs in, everything that they have opened stays.
      if (previousId) {
        modals().hideIfDismissable()
        if (PERSONAL_SCREENS.some(name => this.shows(name))) this.goBack()
      }
      this.recoverEarlierPagesOrder()
    }
    this.goOnIfSignedIn()
  }

  private shows(state: keyof OrderScreens): boolean {
    return this.page.router.current?.name === state
  }

  /** Whether these screens are in a panel of a merchant's page, and not in the phone app. */
  private get isInPanel() {
    return !this.page.hasBackButton
  }

  get showsPayment(): boolean {
    return PAYMENT_SCREENS.some(name => this.shows(name))
  }

  private async signInFor(goOn: OpenScreen) {
    await this.page.askToSignIn(goOn)
    // On a merchant's site the cart (`checkout`) is still shown, and `goOn` runs after the sign-in. In the
    // phone app the sign-in is a screen of its own, and opens the next screen itself.
    this.afterSignIn = this.shows('checkout') ? goOn : undefined
    this.goOnIfSignedIn()
  }

  private goOnIfSignedIn() {
    const { afterSignIn } = this
    if (!afterSignIn || !this.customerService.loggedIn() || !this.shows('checkout')) return
    this.afterSignIn = undefined
    inBackground(afterSignIn())
  }

  private recoverEarlierPagesOrder() {
    const { storeId } = this.cartService
    if (storeId && this.customerService.loggedIn()) inBackground(this.recoverOrderAt(storeId))
  }

  private async recoverOrderAt(storeId: string) {
    const { recoverUnansweredOrder } = await import('./checkout/unanswered-order')
    await recoverUnansweredOrder(this, storeId)
  }

  private async restoreOfferType() {
    const cart = this.sdkCart
    const type = await storage().fetch(LAST_OFFER_TYPE_KEY)
    if (this.sdkCart === cart && OFFER_TYPES.includes(type)) this.setOfferType(type as OfferType)
  }

  getMerchant = (id: string) => merchantsService().getMerchant(id)

  setOfferType(type: OfferType) {
    this.cartService.setOfferType(type)
  }

  rememberOfferType(type: OfferType) {
    inBackground(storage().store(LAST_OFFER_TYPE_KEY, type))
  }

  /**
   * Applies a promo code, which a merchant's page may pass as a number. An empty object clears the code: it
   * is what arrives here if the page passes nothing.
   */
  useCoupon(name?: string | object) {
    this.temp_promo_code = typeof name === 'object' ? '' : String(name ?? '').trim()
    this.sdkCart.promo_code = this.temp_promo_code
  }

  /** Called when the cart begins to belong to another store. */
  onStoreChange(merchantId: string) {
    // Loads the store's record in advance, for the checkout.
    inBackground(this.getMerchant(merchantId))
    this.orderBroadcast.removeBottlesOfLastOrder()
    this.recoverEarlierPagesOrder()
  }

  /** Opens the cart, in spite of this name: the cart's screen is called `checkout`. */
  async goToCheckout() {
    // Closes the warning that asks the shopper to look at the cart, because they do that now.
    this.cartWarning?.close()
    tracker().trackEvent('GoToCheckout')
    this.page.notifySiteOfNavigation('goToCheckout')
    // The shopper may have closed the cart's panel before the confirmation came. When the panel opens again,
    // it still shows the confirmation, and not an empty cart. The phone app has no such panel.
    const isConfirmed = this.shows('confirmation') || this.shows('wineClubConfirmation')
    if (isConfirmed && this.isInPanel && this.sdkCart.isCartEmpty()) return
    inBackground(this.correctOfferType())
    // Replaces the payment in the browser's history, so that the back button doesn't lead back to it. In a panel, a
    // step back from the cart closes the panel.
    const replace = this.isInPanel ? 'all' : this.showsPayment
    await this.page.router.go('checkout', {}, { replace })
  }

  /** If the store has no delivery, changes the cart's offer type to one that the store has. */
  private async correctOfferType() {
    const { merchant_id: storeId } = this.cartService.content
    if (!storeId) return
    const store = await this.getMerchant(storeId)
    if (store.delivery || this.cartService.content.merchant_id !== storeId) return
    this.setOfferType(chooseOfferType(this.sdkCart.offer_type, getOfferTypes(store)))
  }

  /** Opens the payment. A guest has to sign in first. */
  toPaymentForm() {
    const { sdkCart } = this
    tracker().trackView('Checkout', 'checkout')
    tracker().beginCheckout(sdkCart.getProductsList())
    if (sdkCart.isCartEmpty()) return void messages().error('Please add products to the cart')
    try {
      // Gift cards are neither delivered nor shipped, so the backend gets them as a pick-up.
      if (sdkCart.hasGiftCards()) this.setOfferType('pick_up')
    } catch (refusal) {
      return void messages().failure(refusal)
    }
    this.markItemsSeen(sdkCart.getCartItems())
    const { router } = this.page
    if (this.customerService.loggedIn())
      inBackground(router.go('paymentForm', {}, { reload: true }))
    else inBackground(this.signInFor(() => router.go('paymentForm')))
    this.page.notifySiteOfNavigation('goToPayment')
  }

  /** Shows the cart again, without telling the merchant's page. */
  goBack() {
    inBackground(this.page.router.go('checkout', {}, { replace: 'all' }))
  }

  markItemsSeen(items: CartQuantities) {
    this.seenItems = items
  }

  get hasUnseenItems(): boolean {
    const { seenItems } = this
    // If this returned true, the payment would close. Behind an open pop-up it has to stay, because the
    // shopper may be typing a card's number.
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
    this.page.returnToShop()
  }

  openClubScreen(screen: 'wineClubCheckout' | 'wineClubSubscriptionInfo', club: ClubRequestData) {
    const { router } = this.page
    const open: OpenScreen = () => {
      // The shopper has usually tapped the club on the merchant's page. A step back leads there, and not to the cart.
      const isFromSite = this.isInPanel && !/^(wineClub|club)$/.test(router.current?.name ?? '')
      const replace = isFromSite ? 'all' : this.shows('wineClubCheckout')
      return router.go(screen, club, { reload: true, replace })
    }
    inBackground(this.customerService.loggedIn() ? open() : this.signInFor(open))
  }

  showNewMembership(data: NewSubscription, sale: SubscriptionSuccessData) {
    const replace = this.shows('wineClubCheckout')
    inBackground(this.page.router.go('wineClubConfirmation', { data }, { replace }))
    this.page.notifySiteOfSubscription(sale)
  }

  readonly reloadAccount = async () =>
    (await waitAtMost(SESSION_TIMEOUT_MS, call('Customer_checkSession'))) !== false

  reloadShopper() {
    this.page.reloadShopper(this.sdkCart.merchantId || this.cartService.storeId)
  }

  /** Shows the confirmation, and tells the browser's other tabs and the merchant's page of the order. */
  showAndAnnounceOrder(order: ConfirmedOrder) {
    this.cartService.deviceCarts.remove(order.lines[0]?.merchant_id ?? '')
    this.orderBroadcast.announce(order)
    if (!this.belongsToShopper(order)) messages().success('We’ve received your order.')
    // Replaces the payment in the browser's history, so that the back button leads to the cart.
    const replace = this.showsPayment
    inBackground(this.page.router.go('confirmation', { order }, { replace }))
    this.page.notifySiteOfSale(order)
    // The order may have changed the shopper's store credit.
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

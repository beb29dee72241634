import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { SubscriptionSuccessData } from '../bridge/cart-calls'
import { isMainWindow, isOurOutermostWindow } from '../bridge/page/main-window'
import { getCurrentURL } from '../bridge/page/page-address'
import { call } from '../bridge/remote-function'
import { orvix } from '../client/orvix'
import { clubScreenStates } from '../clubs/club-screen-states'
import { BaseWidgetController } from '../common/base-widget-controller'
import { closeOnEscape } from '../common/close-on-escape'
import { focusHeading } from '../common/focus-heading'
import { hideUntilShopperIsKnown } from '../common/hide-until-shopper-is-known'
import { storage } from '../common/storage-service'
import { dismissLayersOfScreen } from '../pieces/layer'
import { lazyView } from '../pieces/lazy-view'
import { placeToastsBelowContent } from '../pieces/room-for-toasts'
import type { CurrentCustomer } from '../shopper/base-customer-service'
import { CustomerWidgetService } from '../shopper/customer-widget-service'
import { PaymentWidgetService } from '../shopper/payment-widget-service'
import { announceChange } from '../tools/changes'
import { inBackground } from '../tools/in-background'
import { reportedUrl } from '../tools/reported-url'
import { waitAtMost } from '../tools/wait-at-most'
import { Outlet } from '../view/outlet'
import { Router } from '../view/router'
import type { HistoryEntryOf } from '../view/state-params'
import { CartHeader } from './cart/cart-header'
import { CartScreen } from './cart/cart-screen'
import { EarlierPagesChanges } from './cart/earlier-pages-changes'
import type { CartHost, OrderScreens } from './cart-host'
import type { ConfirmedOrder } from './checkout/checkout-flow'
import { transactionDataOf } from './checkout/transaction-data-of'
import { registerDesignPreview } from './design-preview'
import { createLinkOnlyScreens, type LinkOnlyScreens } from './link-only-screens'
import { ShellState } from './shell-state'

const loadOrderScreens = () => import('./checkout/order-screens')
const PaymentScreen = lazyView(async () => (await loadOrderScreens()).PaymentScreen)
const ConfirmationScreen = lazyView(async () => (await loadOrderScreens()).ConfirmationScreen)

type CartPageScreens = OrderScreens & LinkOnlyScreens

const TITLES: { [Name in keyof CartPageScreens]?: string } = {
  checkout: 'Cart',
  paymentForm: 'Payment',
  addressForm: 'Payment',
  creditCardForm: 'Payment',
  wineClub: 'Wine Club',
  termsAndConditions: 'Terms and Conditions',
  privacyPolicy: 'Privacy Policy',
}

/** Links to these screens open the sign-in on the merchant's page, because this page has none. */
const SIGN_IN_SCREENS: readonly (keyof CartPageScreens)[] = ['login', 'register']
/** Links to these screens show the cart. */
const CART_ALIASES: readonly (keyof CartPageScreens)[] = ['core', ...SIGN_IN_SCREENS]
/** The screens that a guest may see, besides the cart. */
const GUEST_SCREENS: readonly (keyof CartPageScreens)[] = [
  'wineClub',
  'club',
  'termsAndConditions',
  'privacyPolicy',
]

/** How long a request to open a club's screen waits until the page knows who is signed in. */
const SIGN_IN_CHECK_TIMEOUT_MS = 3000

/** The page in the cart's frame on a merchant's page: the cart, and the screens from there to an order. */
export class CartController extends BaseWidgetController<'Cart'> implements CartHost {
  override readonly router = new Router<CartPageScreens>(
    {
      checkout: { url: '/checkout', view: () => <CartScreen flow={this.flow} /> },
      paymentForm: { url: '/payment', view: () => <PaymentScreen flow={this.flow} /> },
      addressForm: {
        url: '/address',
        view: () => <PaymentScreen flow={this.flow} initialList="addresses" />,
      },
      creditCardForm: {
        url: '/credit',
        view: () => <PaymentScreen flow={this.flow} initialList="cards" />,
      },
      confirmation: {
        url: '/confirmation',
        params: { order: undefined },
        view: ({ order }) => order && <ConfirmationScreen flow={this.flow} order={order} />,
      },
      ...clubScreenStates(() => this.flow),
      ...createLinkOnlyScreens(
        () => this.flow,
        club => inBackground(this.router.go('club', { club })),
        () => this.returnToCart(),
      ),
    },
    { fallback: '/checkout' },
  )

  readonly customerService = new CustomerWidgetService()
  readonly cardActions = new PaymentWidgetService(this.customerService)
  /**
   * Where the next orders come from, like "app://storefront.12" for a store front. Until the merchant's page
   * says so, this is the URL of the cart's page.
   */
  sourceURL = orvix()._sanitizeUrl(getCurrentURL())
  /** What all screens of this page share, like the cart and the shopper. */
  readonly flow = new ShellState(this, this)
  private isPanelOpen = false

  override start() {
    super.start()
    // In a tab of its own, this page has no merchant's page around it that could store anything.
    if (isMainWindow()) storage().initWebMobile()
    this.router.addGuard((to, from) => {
      if (from && SIGN_IN_SCREENS.includes(to.name) && !this.customerService.loggedIn())
        this.signInShopper()
      return this.getRedirect(to, from)
    })
    this.router.onStateChange((to, from) => {
      if (!from || to.name === from.name) return
      dismissLayersOfScreen()
      requestAnimationFrame(focusHeading)
    })
    // Loads the scripts of the payment and the confirmation when the shopper first uses the cart, so that
    // both screens open without a wait.
    for (const event of ['pointerover', 'focusin'])
      for (const { load } of [PaymentScreen, ConfirmationScreen])
        addEventListener(event, load, { once: true })
    closeOnEscape(this.flow.continueShopping)
    hideUntilShopperIsKnown(() => this.customerService.loggedIn())
    placeToastsBelowContent()
    // Another tab may change the state of the shopper's last order in the browser's storage. This page is
    // then drawn again.
    addEventListener('storage', announceChange)
    this.flow.cartService.earlierPagesChanges = new EarlierPagesChanges()
    this.flow.start()
    // The page around this frame can try out other colours here. The cart shows no logo, so it only answers
    // the call that sends one.
    registerDesignPreview(() => {})
    const shopperKnown = waitAtMost(SIGN_IN_CHECK_TIMEOUT_MS, this.identifyShopper())
    for (const screen of ['wineClubCheckout', 'wineClubSubscriptionInfo'] as const)
      this.registerCall(screen, async club => {
        // Waits until the page knows who is signed in. Otherwise a signed-in shopper might be asked to sign
        // in.
        await shopperKnown
        if (club?.club) this.flow.openClubScreen(screen, club)
      })
    this.registerCall('goToLogin', async stayOpen => void this.signInShopper(stayOpen))
    this.registerCall('customerChanged', async customer => this.setCustomer(customer))
    this.registerCall('customerLoggedOut', async () => this.setCustomer(null))
    this.registerCall('sourceURL', async origin => {
      tracker().trackEvent('sourceURL', reportedUrl(origin))
      this.sourceURL = orvix()._sanitizeUrl(origin)
    })
    this.notifyReady()
  }

  protected override panelOpened() {
    this.isPanelOpen = true
    // The shopper may have deleted the chosen card on another device.
    if (this.flow.showsPayment) inBackground(this.flow.reloadAccount())
  }

  protected override panelClosed() {
    // The shopper has seen this confirmation. When the panel opens again, it shows the cart.
    if (this.isPanelOpen && this.router.current?.name === 'wineClubConfirmation') this.flow.goBack()
    this.isPanelOpen = false
  }

  /** Returns the screen to show instead of `to`, or undefined if the shopper may see `to`. */
  private getRedirect(to: HistoryEntryOf<CartPageScreens>, from?: HistoryEntryOf<CartPageScreens>) {
    const { name } = to
    if (name === 'checkout') return undefined
    const isSignedIn = this.customerService.loggedIn()
    const params = to.params as CartPageScreens['confirmation'] &
      CartPageScreens['wineClubConfirmation'] &
      CartPageScreens['club']
    const mayShowOrder =
      !/confirmation/i.test(name) || this.flow.belongsToShopper(params.order ?? params.data)
    // The first screen after a reload has no `from`. The page then lacks the data for all screens but the
    // cart.
    const isReady = from && mayShowOrder && (isSignedIn || GUEST_SCREENS.includes(name))
    if (!isReady || CART_ALIASES.includes(name)) return { name: 'checkout' } as const
    return name === 'club' && !params.club ? ({ name: 'wineClub' } as const) : undefined
  }

  /** Asks who is signed in: the shopper may have signed in before this page was loaded. */
  private async identifyShopper() {
    const customer = await call('Customer_getCustomer')
    if (this.customerService.signInStatus() === 'unknown' && customer !== undefined)
      this.setCustomer(customer)
  }

  private setCustomer(customer: unknown) {
    this.customerService.updateCustomer(customer as CurrentCustomer)
  }

  askToSignIn() {
    // Shows the cart until the shopper has signed in: a guest may not see the screen that needs the sign-in.
    inBackground(this.router.go('checkout'))
    return this.makeCall('customerLogin', false)
  }

  /**
   * Asks the merchant's page to show the sign-in, and passes `stayOpen` on to it. Our own code there ignores
   * `stayOpen`: the account's panel closes after the sign-in.
   */
  private readonly signInShopper = (stayOpen?: boolean) => {
    inBackground(this.makeCall('customerLogin', stayOpen))
  }

  /** Leaves a screen that the merchant's page has opened. That page decides what the shopper sees next. */
  private returnToCart() {
    inBackground(this.flow.goToCheckout())
    this.notifySiteOfNavigation('goBack')
  }

  returnToShop() {
    this.notifySiteOfNavigation('closeUs')
    // Unless this is the payment, the panel shows the cart when it opens again. The cart also replaces this
    // screen in the browser's history, so that the back button doesn't lead here.
    if (this.router.current?.name !== 'checkout' && !this.flow.showsPayment) this.flow.goBack()
  }

  /**
   * Tells the merchant's page around this frame where the shopper goes. If there is no such page, the call
   * would come back to this window.
   */
  notifySiteOfNavigation(way: 'goToCheckout' | 'goToPayment' | 'goBack' | 'closeUs') {
    if (!isOurOutermostWindow()) inBackground(this.makeCall(way))
  }

  notifySiteOfSale(order: ConfirmedOrder) {
    if (!isOurOutermostWindow())
      inBackground(this.makeCall('transactionSuccess', transactionDataOf(order)))
  }

  notifySiteOfSubscription(sale: SubscriptionSuccessData) {
    if (!isOurOutermostWindow()) inBackground(this.makeCall('subscriptionSuccess', sale))
  }

  /** Asks the account's frame to load the shopper's data, and so to notice if they are signed out. */
  reloadShopper(id: string) {
    const request = { action_name: 'reloadMerchantData', action_params: { id } } as const
    inBackground(call('Customer_dispatchAction', request))
  }

  override view() {
    const { current } = this.router
    return (
      <div class="pm-screen">
        <CartHeader
          title={TITLES[current?.name ?? 'checkout'] ?? ''}
          customerService={this.customerService}
          onLogin={() => this.signInShopper(true)}
          onLogout={() => inBackground(this.customerService.logout())}
          onClose={this.flow.continueShopping}
        />
        <Outlet router={this.router} />
      </div>
    )
  }
}

import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { SubscriptionSuccessData, TransactionSuccessData } from '../bridge/cart-calls'
import { isOutermost } from '../bridge/page/main-window'
import { getCurrentURL } from '../bridge/page/page-address'
import { call } from '../bridge/remote-function'
import { orvix } from '../client/orvix'
import { clubStates } from '../clubs/club-states'
import { BaseWidgetController } from '../common/base-widget-controller'
import { closeOnEscape } from '../common/close-on-escape'
import { focusHeading } from '../common/focus-heading'
import { lateView } from '../pieces/late-view'
import { dismissLayersOfScreen } from '../pieces/layer'
import { makeRoomForToasts } from '../pieces/room-for-toasts'
import type { HeldCustomer } from '../shopper/customer-holder'
import { CustomerWidgetService } from '../shopper/customer-widget-service'
import { PaymentWidgetService } from '../shopper/payment-widget-service'
import { announceChange } from '../tools/changes'
import { inBackground } from '../tools/in-background'
import { withTimeout } from '../tools/with-timeout'
import { Outlet } from '../view/outlet'
import type { VisitOf } from '../view/state-params'
import { States } from '../view/states'
import { CartHeader } from './cart/cart-header'
import { CartScreen } from './cart/cart-screen'
import type { CartHost, OrderStates } from './cart-host'
import { type SideStates, sideScreens } from './cart-side-screens'
import { registerPreviewCalls } from './preview'
import { ShellState } from './shell-state'

const orderScreens = () => import('./checkout/order-screens')
const PaymentScreen = lateView(async () => (await orderScreens()).PaymentScreen)
const ConfirmationScreen = lateView(async () => (await orderScreens()).ConfirmationScreen)

type CartStates = OrderStates & SideStates

const TITLES: { [Name in keyof CartStates]?: string } = {
  checkout: 'Cart',
  paymentForm: 'Payment',
  addressForm: 'Payment',
  creditCardForm: 'Payment',
  wineClub: 'Wine Club',
  termsAndConditions: 'Terms and Conditions',
  privacyPolicy: 'Privacy Policy',
}

/** These states lead to the sign-in, which the merchant's page opens. */
const SIGN_IN: readonly (keyof CartStates)[] = ['login', 'register']
const SHOWN_AS_CART: readonly (keyof CartStates)[] = ['core', ...SIGN_IN]
const WITHOUT_SIGN_IN: readonly (keyof CartStates)[] = [
  'wineClub',
  'club',
  'termsAndConditions',
  'privacyPolicy',
]

/** Timeout in ms: a club's screen does not wait longer to learn who is signed in. */
const SHOPPER_TIMEOUT = 3000

/** The page in the cart's panel on a merchant's site: the cart, and the screens from there to an order. */
export class CartController extends BaseWidgetController<'Cart'> implements CartHost {
  override readonly states = new States<CartStates>(
    {
      checkout: { url: '/checkout', view: () => <CartScreen shell={this.shell} /> },
      paymentForm: { url: '/payment', view: () => <PaymentScreen shell={this.shell} /> },
      addressForm: {
        url: '/address',
        view: () => <PaymentScreen shell={this.shell} opens="addresses" />,
      },
      creditCardForm: {
        url: '/credit',
        view: () => <PaymentScreen shell={this.shell} opens="cards" />,
      },
      confirmation: {
        url: '/confirmation',
        params: { order: undefined },
        view: ({ order }) => order && <ConfirmationScreen shell={this.shell} order={order} />,
      },
      ...clubStates(() => this.shell),
      ...sideScreens(
        () => this.shell,
        club => inBackground(this.states.go('club', { club })),
        () => this.goBack(),
      ),
    },
    { fallback: '/checkout' },
  )

  readonly customers = new CustomerWidgetService()
  readonly payments = new PaymentWidgetService(this.customers)
  sourceURL = orvix()._sanitizeUrl(getCurrentURL())
  readonly shell = new ShellState(this, this)

  override start() {
    super.start()
    this.states.addGuard((to, from) => this.redirect(to, from))
    this.states.onStateChange((to, from) => {
      if (!from || to.name === from.name) return
      dismissLayersOfScreen()
      requestAnimationFrame(focusHeading)
    })
    // A shopper who uses the cart may soon pay: the screens for that are loaded ahead.
    for (const event of ['pointerover', 'focusin'])
      for (const { bring } of [PaymentScreen, ConfirmationScreen])
        addEventListener(event, bring, { once: true })
    closeOnEscape(this.shell.continueShopping)
    makeRoomForToasts()
    // Other tabs keep the state of an order in storage, which this page shows, too.
    addEventListener('storage', announceChange)
    this.shell.start()
    // The cart shows no logo, but a page that previews one in all our frames waits for each answer.
    registerPreviewCalls(() => {})
    const shopperKnown = withTimeout(SHOPPER_TIMEOUT, this.fetchCustomer())
    for (const screen of ['wineClubCheckout', 'wineClubSubscriptionInfo'] as const)
      this.registerCall(screen, async club => {
        // A shopper who is signed in, but not known to this page yet, must not be asked to sign in.
        await shopperKnown
        if (club?.club) this.shell.openClub(screen, club)
      })
    this.registerCall('goToLogin', async stayOpen => void this.logInUser(stayOpen))
    this.registerCall('customerChanged', async customer => this.setCustomer(customer))
    this.registerCall('customerLoggedOut', async () => this.setCustomer(null))
    this.registerCall('sourceURL', async origin => {
      tracker().trackEvent('sourceURL', origin)
      this.sourceURL = orvix()._sanitizeUrl(origin)
    })
    this.notifyReady()
  }

  /** Answers the state to show instead of `to`, or nothing if the shopper may go there. */
  private redirect(to: VisitOf<CartStates>, from?: VisitOf<CartStates>) {
    const { name } = to
    if (name === 'checkout') return undefined
    const isSignedIn = this.customers.loggedIn()
    if (from && !isSignedIn && SIGN_IN.includes(name)) this.logInUser()
    const params = to.params as CartStates['confirmation'] &
      CartStates['wineClubConfirmation'] &
      CartStates['club']
    const isOrdered =
      !/confirmation/i.test(name) || this.shell.belongsToShopper(params.order ?? params.data)
    // After a reload there is no `from`, and the screens behind the cart lack their data.
    const isReady = from && isOrdered && (isSignedIn || WITHOUT_SIGN_IN.includes(name))
    if (!isReady || SHOWN_AS_CART.includes(name)) return { name: 'checkout' } as const
    return name === 'club' && !params.club ? ({ name: 'wineClub' } as const) : undefined
  }

  /** Asks who is signed in: the shopper may have signed in before this page was loaded. */
  private async fetchCustomer() {
    const customer = await call('Customer_getCustomer')
    if (this.customers.whoIsIt() === 'not known yet' && customer !== undefined)
      this.setCustomer(customer)
  }

  private setCustomer(customer: unknown) {
    this.customers.updateCustomer(customer as HeldCustomer)
  }

  signIn() {
    // A guest may see the cart, but not the screens behind it.
    inBackground(this.states.go('checkout'))
    return this.makeCall('customerLogin', false)
  }

  private readonly logInUser = (stayOpen?: boolean) => {
    inBackground(this.makeCall('customerLogin', stayOpen))
  }

  /** Leaves a screen that the merchant's page has opened. Next time the panel shows the cart. */
  private goBack() {
    inBackground(this.shell.goToCheckout())
    this.notifySite('goBack')
  }

  returnToShop() {
    this.notifySite('closeUs')
    // Next time the panel opens with the cart. The back button has to lead back on the merchant's page, so
    // the cart replaces this screen in the history.
    if (this.states.current?.name !== 'checkout' && !this.shell.showsPayment)
      inBackground(this.states.go('checkout', {}, { replace: true }))
  }

  /** Without a merchant's page around it, this page would receive its own call. */
  notifySite(way: 'goToCheckout' | 'goToPayment' | 'goBack' | 'closeUs') {
    if (!isOutermost()) inBackground(this.makeCall(way))
  }

  notifySiteOfSale(sale: TransactionSuccessData) {
    if (!isOutermost()) inBackground(this.makeCall('transactionSuccess', sale))
  }

  notifySiteOfSubscription(sale: SubscriptionSuccessData) {
    if (!isOutermost()) inBackground(this.makeCall('subscriptionSuccess', sale))
  }

  /** The account's page loads the data. It also notices if the backend has signed the shopper out. */
  reloadShopper(id: string) {
    const request = { action_name: 'reloadMerchantData', action_params: { id } } as const
    inBackground(call('Customer_dispatchAction', request))
  }

  override view() {
    const { current } = this.states
    return (
      <div class="pm-screen">
        <CartHeader
          title={TITLES[current?.name ?? 'checkout'] ?? ''}
          customers={this.customers}
          onLogin={() => this.logInUser(true)}
          onLogout={() => inBackground(this.customers.logout())}
          onClose={this.shell.continueShopping}
        />
        <Outlet states={this.states} />
      </div>
    )
  }
}

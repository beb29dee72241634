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
import { answerPreview } from './preview'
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

/** The page around the cart has the sign-in. */
const SIGN_IN: readonly (keyof CartStates)[] = ['login', 'register']
const LEAD_TO_CART: readonly (keyof CartStates)[] = ['core', ...SIGN_IN]
const FOR_EVERYBODY: readonly (keyof CartStates)[] = [
  'wineClub',
  'club',
  'termsAndConditions',
  'privacyPolicy',
]

const GREETED_WITHIN = 3000

/** The cart of a merchant's site and all that leads from there to an order, in a panel of its page. */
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
    this.states.addGuard((to, from) => this.leadElsewhere(to, from))
    this.states.onStateChange((to, from) => {
      if (!from || to.name === from.name) return
      dismissLayersOfScreen()
      requestAnimationFrame(focusHeading)
    })
    // Whoever touches the cart may be on her way to pay.
    for (const sign of ['pointerover', 'focusin'])
      for (const { bring } of [PaymentScreen, ConfirmationScreen])
        addEventListener(sign, bring, { once: true })
    closeOnEscape(this.shell.continueShopping)
    makeRoomForToasts()
    // An order that goes out from another tab shows here, too.
    addEventListener('storage', announceChange)
    this.shell.start()
    // The cart itself has no logo, but whoever tries one on all of our pages waits for the answer.
    answerPreview(() => {})
    const greeted = withTimeout(GREETED_WITHIN, this.askWhoItIs())
    for (const screen of ['wineClubCheckout', 'wineClubSubscriptionInfo'] as const)
      this.registerCall(screen, async club => {
        // Nobody is asked to sign in who only has not been recognised yet.
        await greeted
        if (club?.club) this.shell.openClub(screen, club)
      })
    this.registerCall('goToLogin', async stayOpen => void this.logInUser(stayOpen))
    this.registerCall('customerChanged', async customer => this.know(customer))
    this.registerCall('customerLoggedOut', async () => this.know(null))
    this.registerCall('sourceURL', async origin => {
      tracker().trackEvent('sourceURL', origin)
      this.sourceURL = orvix()._sanitizeUrl(origin)
    })
    this.notifyReady()
  }

  /** Answers the screen that shows in place of one that can't; nothing, when it can. */
  private leadElsewhere(to: VisitOf<CartStates>, from?: VisitOf<CartStates>) {
    const { name } = to
    if (name === 'checkout') return undefined
    const isIn = this.customers.loggedIn()
    if (from && !isIn && SIGN_IN.includes(name)) this.logInUser()
    const params = to.params as CartStates['confirmation'] &
      CartStates['wineClubConfirmation'] &
      CartStates['club']
    const isOrdered =
      !/confirmation/i.test(name) || this.shell.belongsToShopper(params.order ?? params.data)
    // What a page needs that lies behind it is gone after a reload: it begins with the cart.
    const isReady = from && isOrdered && (isIn || FOR_EVERYBODY.includes(name))
    if (!isReady || LEAD_TO_CART.includes(name)) return { name: 'checkout' } as const
    return name === 'club' && !params.club ? ({ name: 'wineClub' } as const) : undefined
  }

  /** This page may come long after the shopper has signed in. */
  private async askWhoItIs() {
    const customer = await call('Customer_getCustomer')
    if (this.customers.whoIsIt() === 'not known yet' && customer !== undefined) this.know(customer)
  }

  private know(customer: unknown) {
    this.customers.updateCustomer(customer as HeldCustomer)
  }

  signIn() {
    // Guests have the cart, and nothing that lies behind it.
    inBackground(this.states.go('checkout'))
    return this.makeCall('customerLogin', false)
  }

  private readonly logInUser = (stayOpen?: boolean) => {
    inBackground(this.makeCall('customerLogin', stayOpen))
  }

  /** From what a merchant's page has opened in place of the cart: the next time the cart shows. */
  private goBack() {
    inBackground(this.shell.goToCheckout())
    this.notifySite('goBack')
  }

  returnToShop() {
    this.notifySite('closeUs')
    // The next time it opens for the next order. Whoever goes back from here means the page around it.
    if (this.states.current?.name !== 'checkout' && !this.shell.showsPayment)
      inBackground(this.states.go('checkout', {}, { replace: true }))
  }

  /** Opened by itself this page has nothing around it, and would hear its own words. */
  notifySite(way: 'goToCheckout' | 'goToPayment' | 'goBack' | 'closeUs') {
    if (!isOutermost()) inBackground(this.makeCall(way))
  }

  notifySiteOfSale(sale: TransactionSuccessData) {
    if (!isOutermost()) inBackground(this.makeCall('transactionSuccess', sale))
  }

  notifySiteOfSubscription(sale: SubscriptionSuccessData) {
    if (!isOutermost()) inBackground(this.makeCall('subscriptionSuccess', sale))
  }

  /** The account's page finds out by itself when it is refused something. */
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

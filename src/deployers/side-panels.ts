import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { register } from '../bridge/remote-function'
import type { RemoteCustomer } from '../bridge/remote-functions'
import type { MerchantRecord } from '../client/records/merchant'
import { service } from '../tools/service'
import { unheard } from '../tools/unheard'
import { BuyButton } from '../widgets/buy-button'
import { CartWidget } from '../widgets/cart-widget'
import { CustomerProfileWidget } from '../widgets/customer-profile-widget'
import { PANEL_IDS, type PanelName, placePanel, standing } from './panel'

declare module '../bridge/pellmora-widget' {
  interface PellmoraWidget {
    cart?: CartWidget
    customerProfile?: CustomerProfileWidget
  }
}

/** Whoever places the side panels of a page, or uses those that are there. */
export interface PanelsUser {
  /** Where it stands on the page, if it does. */
  readonly element?: Element
  getMerchantId(): string
  /** For whom orders are counted. */
  getOrigin(): string
  readonly signupMessage?: string
  /** The store of the account, where more than its id is known. */
  readonly mainMerchant?: MerchantRecord
  /** At which store the shopper's cart was left, if not at the page's own. */
  storeOfCart?(): string
  /** A panel that opens closes the others. */
  readonly opensAlone?: boolean
  cartSays?(news: CartNews, data: unknown): void
  cartOpened?(): void
}

/** What the cart tells that a merchant's own code may want to hear. */
const NEWS = [
  'goToCheckout',
  'goToPayment',
  'addToCart',
  'removeFromCart',
  'transactionSuccess',
] as const
export type CartNews = (typeof NEWS)[number]

/** Changes of the shopper that the cart's page asks for and the account makes. */
const CHANGES = [
  'addDeliveryAddress',
  'addBillingAddress',
  'editDeliveryAddress',
  'editBillingAddress',
  'removeDeliveryAddress',
  'removeBillingAddress',
  'setDefaultCreditCard',
  'addCreditCard',
  'removeCreditCard',
] as const

/** Who else on the page wants to know who the shopper is. */
const FOLLOWERS = ['cart', 'storeFrontWidget'] as const

/**
 * The cart and the account beside a merchant's page, and what they say to each other. There is one of
 * each, however many parts of the page ask for them: two carts would both take each bottle. Where a
 * merchant's own code has placed one, it stays as that code has it.
 *
 * Widgets and panels are read from the global whenever something happens, because a merchant's own
 * code may put others in their place.
 */
class SidePanels {
  private readonly users = new Set<PanelsUser>()
  private cartReady?: Promise<CartWidget>
  private accountReady?: Promise<CustomerProfileWidget>
  /** Whether it is known who was signed in when the page opened. */
  private isGreeted = false
  /** Whose cart this is, as far as that is known. */
  private shopperId?: string

  /** The panels are for the store of who came first. */
  private get host() {
    return [...this.users][0]!
  }

  /** A merchant's router may have put this user in the place of others, who would count orders again. */
  join(user: PanelsUser) {
    const store = this.users.size && storeOf(this.host)
    for (const other of this.users)
      if (other.element?.isConnected === false) this.users.delete(other)
    this.users.add(user)
    if (store && store !== storeOf(this.host)) this.changeStore()
  }

  /** What a button opens. A shopper who wants it before its turn has come gets it as soon as can be. */
  async wanted(name: PanelName) {
    if (this.users.size && !pellmoraWidget[`${name}Container`])
      void (name === 'cart' ? this.cart(this.host) : this.account(this.host))
    await standing[name]
    return pellmoraWidget[`${name}Container`]
  }

  /** Resolves once its page listens. */
  cart(user: PanelsUser): Promise<CartWidget> {
    this.join(user)
    const { cartContainer, cart } = pellmoraWidget
    this.cartReady ??= cartContainer ? Promise.resolve(cart!) : this.placeCart()
    return this.cartReady
  }

  /** Resolves once its page listens. */
  account(user: PanelsUser): Promise<CustomerProfileWidget> {
    this.join(user)
    if (!this.accountReady) {
      // Of a merchant's account as well, and whatever its own code does with that message.
      register('CustomerProfile_customerChanged', customer => this.follow(customer))
      const { customerProfileContainer, customerProfile } = pellmoraWidget
      this.accountReady = customerProfileContainer
        ? Promise.resolve(customerProfile!)
        : this.placeAccount()
      void this.greet()
    }
    return this.accountReady
  }

  private async placeCart() {
    const open = () => pellmoraWidget.cartContainer?.open(this.host.opensAlone)
    const { panel, ready } = placePanel('cart', onReady => {
      // Like the account's, its route is none of the page's address.
      const cart = new CartWidget(PANEL_IDS.cart, { disable_location_hash_sync: true }, onReady)
      // Before anything that she puts in while its page is still coming: that is stored with the whole
      // cart, in place of the one that she left.
      this.loadCart(cart)
      return cart
    })
    Object.assign(panel, {
      notifyOpen: () =>
        setTimeout(() => {
          markButtons(true)
          for (const user of this.users) user.cartOpened?.()
        }),
      notifyClose: () => setTimeout(() => markButtons()),
    })
    panel.onOpen(() => {
      pellmoraWidget.cartContainer?.notifyOpen?.()
      widgetAnalytics.trackView('cart', 'cart')
      pellmoraWidget.cart?.opened()
    })
    panel.onClose(() => {
      pellmoraWidget.cartContainer?.notifyClose?.()
      pellmoraWidget.cart?.closed()
    })

    const cart = await ready
    for (const news of NEWS)
      cart.on(news, data => {
        for (const user of this.users) user.cartSays?.(news, data)
      })
    // It may still be on its way. What it answers goes back to the cart's page, a refusal included.
    const account = async () => {
      await this.account(this.host)
      return pellmoraWidget.customerProfile!
    }
    cart.on('customerPhoneChange', async phone => (await account()).phoneChange(phone.number))
    for (const change of CHANGES)
      cart.on(change, async given => (await account())[change](given as never))
    cart.on('customerLogin', async () => {
      // Whoever has tapped sees soon that a slow account is on its way.
      const { opensAlone } = this.host
      const slow = setTimeout(() => pellmoraWidget.customerProfileContainer?.open(opensAlone), 100)
      const signIn = await account()
      clearTimeout(slow)
      await signIn.initiateLogin('cart')
      widgetAnalytics.trackView('checkout', 'checkout')
      open()
    })
    cart.on('customerLogout', async stayOpen => (await account()).logout(stayOpen))
    cart.on('openUs', open)
    cart.on('closeUs', () => pellmoraWidget.cartContainer?.close())
    this.tellCart(cart)
    return cart
  }

  private async placeAccount() {
    const open = () => pellmoraWidget.customerProfileContainer?.open(this.host.opensAlone)
    const close = () => pellmoraWidget.customerProfileContainer?.close()
    const { panel, ready } = placePanel(
      'customerProfile',
      onReady => new CustomerProfileWidget(PANEL_IDS.customerProfile, {}, onReady),
    )
    panel.onOpen(() => {
      markButtons()
      widgetAnalytics.trackView('customerProfile', 'profile')
      pellmoraWidget.customerProfile?.opened()
    })
    panel.onClose(() => {
      markButtons()
      pellmoraWidget.customerProfile?.closed()
    })

    const account = await ready
    account.onRestart = () => this.tellAccount(account)
    this.tellAccount(account)
    account.on('customerLoggedOut', () => void pellmoraWidget.cart?.customerLoggedOut())
    account.on('openUs', open)
    account.on('initiateLogin', () => {
      pellmoraWidget.cartContainer?.close()
      open()
    })
    account.on('closeUs', close)
    account.on('goBack', close)
    return account
  }

  private tellCart(cart: CartWidget) {
    unheard(cart.setOrigin(this.host.getOrigin()))
  }

  private tellAccount(account: CustomerProfileWidget) {
    const { host } = this
    unheard(account.setMerchant(host.mainMerchant ?? host.getMerchantId()))
    unheard(account.setSignupMessage(host.signupMessage ?? ''))
  }

  private changeStore() {
    const { cart, customerProfile } = pellmoraWidget
    if (customerProfile && standing.customerProfile) this.tellAccount(customerProfile)
    if (!cart || !standing.cart) return
    this.tellCart(cart)
    // A cart holds one store's bottles. The others are kept for her there.
    unheard(cart.setMerchant(storeOf(this.host)))
    this.loadCart(cart)
  }

  /** Finds out by her login cookies who the shopper is. */
  private async greet() {
    const storeId = this.host.getMerchantId()
    await this.accountReady?.then(account => account.loadFromCookie(storeId)).catch(() => {})
    this.isGreeted = true
  }

  private follow(customer: RemoteCustomer | null) {
    for (const name of FOLLOWERS) {
      const widget = pellmoraWidget[name]
      if (widget) unheard(widget.customerChanged(customer))
    }
    const { id } = customer ?? {}
    if (!id || id === this.shopperId) return
    this.shopperId = id
    // What she left in her cart comes with her when she signs in here.
    if (this.isGreeted && pellmoraWidget.cart) this.loadCart(pellmoraWidget.cart)
  }

  private loadCart(cart: CartWidget) {
    unheard(cart.loadFromRemote(storeOf(this.host)))
  }
}

function storeOf(user: PanelsUser) {
  return user.storeOfCart?.() ?? user.getMerchantId()
}

export const sidePanels = service(() => new SidePanels())

/** On wide screens the floating buttons stand beside an open panel. */
function markButtons(isMoved = false) {
  const { cartContainer, customerProfileContainer } = pellmoraWidget
  const isOpen = isMoved || cartContainer?.opened || customerProfileContainer?.opened
  for (const button of BuyButton.getRegisteredButtons())
    if (isOpen) button.addClass('container-opened')
    else button.removeClass('container-opened')
  for (const [name, id] of Object.entries(PANEL_IDS)) {
    const { opened = false } = pellmoraWidget[`${name as PanelName}Container`] ?? {}
    document.getElementById(`${id}-button`)?.setAttribute('aria-expanded', String(opened))
  }
}

import { pellmoraWidget } from '../bridge/pellmora-widget'
import { call } from '../bridge/remote-function'
import { stats } from '../bridge/usage-stats'
import type { CustomerAtMerchant } from '../client/records/customer'
import { unheard } from '../tools/unheard'
import { absenceNotice } from '../widgets/absent-page'
import type { CartButton } from '../widgets/cart-button'
import { type AnyStoreFront, ProductsPage } from './base/products-page'
import { sidePanels } from './panels/side-panels'
import { addSlots } from './panels/slots'
import { lacks } from './site/page-advice'
import type { DeployerConfig } from './site/provider-config'
import { PortfolioProvider } from './site/providers'

declare module '../bridge/pellmora-widget' {
  interface PellmoraWidget {
    portfolioWidget?: AnyStoreFront
    cartButton?: CartButton
  }
}

/** Sites that we host have a place for a message at their top. */
interface HostedSite {
  pellmoraSites?: { displayHeaderMessage(markup: string): void }
}

const PENDING = `<div style="width: 100%; text-align: center"><h3 style="margin-bottom: 0">Thank you for registering. Your account is pending verification.</h3><h3 style="margin-top: 0">Once approved, you may access wholesale pricing and place orders online.</h3></div>`

/** The store's products for restaurants and bars: everybody may look, and wholesalers have a cart. */
export class Portfolio extends ProductsPage {
  protected readonly panelsId = 'pellmora-portfolio-containers'
  is_wholesaler?: true
  /** Says that the store did not answer. */
  private notice?: HTMLElement

  constructor(
    public element: HTMLElement,
    config: DeployerConfig,
  ) {
    super(config, new PortfolioProvider(config))
  }

  getOrigin() {
    return `app://portfolio.${this.getMerchantId()}`
  }

  _deploy() {
    if (lacks('Portfolio', { element: this.element, merchantId: this.merchantId })) return
    this.sendOrigin()
    this._deployBase()
  }

  _deployBase() {
    this.beginPage('Portfolio', 'store_front')
    addSlots(this.panelsId, ['cart', 'customerProfile'])
    this._deployMenu()
    this._deployAgeVerification()
    this._deployPortfolio()
  }

  _deployPortfolio() {
    void this.openShop(() => this.showProducts())
  }

  performAction(request: { action: string; params?: unknown }) {
    const { portfolioWidget } = pellmoraWidget
    if (portfolioWidget) unheard(portfolioWidget.performAction(request))
  }

  private showProducts() {
    return new Promise<void>(resolve => {
      const id = 'pellmora-portfolio-inner-container'
      pellmoraWidget.portfolioWidget = this.placeProducts(id, {}, () => {
        resolve()
        this.tellReady('standAlonePortfolio')
        stats.trackLoadEvent('PortfolioWidget')
      })
    })
  }

  protected override async placeAccount() {
    await super.placeAccount()
    const account = await sidePanels().widget('customerProfile')
    account.on('customerLoggedIn', () => void this.welcome())
    const customer = await account.loadFromCookie(this.getMerchantId())
    if (customer) void this.greet(isWholesaler => isWholesaler && void this.showCart())
  }

  /** She has just signed in. The products that she sees have other prices, if the store knows her. */
  private welcome() {
    return this.greet(isWholesaler => {
      if (isWholesaler) location.reload()
      else if (isWholesaler === false)
        (globalThis as HostedSite).pellmoraSites?.displayHeaderMessage(PENDING)
    })
  }

  /**
   * As what the store knows her; as nothing when it doesn't say. Without an answer a wholesaler would miss
   * her cart: she may ask again.
   */
  private async greet(as: (isWholesaler?: boolean) => unknown) {
    const url = `users/customer/merchant/${this.getMerchantId()}.json`
    const request = { method: 'GET', url, data: { omit_history: true } } as const
    this.notice?.remove()
    try {
      const answer = await call('SDK_doJSON', request)
      const atStore = answer?.data as CustomerAtMerchant | null | undefined
      as(atStore ? atStore.is_wholesaler === true : undefined)
    } catch {
      this.notice = absenceNotice(() => void this.greet(as))
      this.element.before(this.notice)
    }
  }

  private async showCart() {
    this.is_wholesaler = true
    const { cartButton } = pellmoraWidget
    cartButton?.show()
    cartButton?.listenToCartChanges(true)
    // What she had left in her cart came before.
    const cart = await sidePanels().widget('cart')
    cartButton?.cartContentChanged(await cart.getCartContent())
  }
}

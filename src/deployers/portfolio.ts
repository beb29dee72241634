import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import '../tools/late-scripts'
import { inBackground } from '../tools/in-background'
import type { CartButton } from '../widgets/cart-button'
import { importWithRetry } from '../widgets/import-with-retry'
import { type AnyStoreFrontWidget, ProductsDeployer } from './base/products-deployer'
import { addPanelSlots } from './panels/slots'
import { reportMissing } from './site/page-advice'
import type { DeployerConfig } from './site/provider-config'
import { PortfolioProvider } from './site/providers'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    /** The products for restaurants and bars. */
    portfolioWidget?: AnyStoreFrontWidget
    cartButton?: CartButton
  }
}

/**
 * Places the store's products for restaurants and bars on a merchant's page. Everybody can look at these
 * products, but only approved wholesale customers have a cart.
 */
export class Portfolio extends ProductsDeployer {
  protected readonly panelsElementId = 'pellmora-portfolio-containers'
  /** Set once the store has approved the shopper. */
  is_wholesaler?: true

  constructor(
    public element: HTMLElement,
    config: DeployerConfig,
  ) {
    super(new PortfolioProvider(config))
  }

  /** This page's name for the backend and analytics, and not a URL's origin. */
  getOrigin() {
    return `app://portfolio.${this.getMerchantId()}`
  }

  /** Called by `deploy` when the site's configuration has loaded. */
  _deploy() {
    if (reportMissing('Portfolio', { element: this.element, merchantId: this.merchantId })) return
    this.sendPageName()
    this._deployBase()
  }

  /** Places the products, the side menu and the age check. */
  _deployBase() {
    this.setUpPage('Portfolio', 'store_front')
    addPanelSlots(this.panelsElementId, ['cart', 'customerProfile'])
    this._deployMenu()
    this._deployAgeVerification()
    this._deployPortfolio()
  }

  /** Places the products, and then the panels. */
  _deployPortfolio() {
    void this.openShop(() => this.showProducts())
  }

  performAction(request: { action: string; params?: unknown }) {
    const { portfolioWidget } = pellmoraWidget
    if (portfolioWidget) inBackground(portfolioWidget.performAction(request))
  }

  private showProducts() {
    return new Promise<void>(resolve => {
      const id = 'pellmora-portfolio-inner-container'
      pellmoraWidget.portfolioWidget = this.placeProducts(id, {}, () => {
        resolve()
        this.trackReady('standAlonePortfolio')
        stats.trackLoadEvent('PortfolioWidget')
      })
    })
  }

  protected override async placeAccountPanel() {
    await super.placeAccountPanel()
    const { showCartToWholesalers } = await importWithRetry(
      () => import('./wholesalers'),
      () => this.element,
    )
    await showCartToWholesalers(this)
  }
}

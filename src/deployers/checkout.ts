import { getCurrentURL, getQueryStringParam } from '../bridge/page/page-address'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { CheckoutInlineWidget } from '../widgets/inline/checkout-inline-widget'
import { FeatureDeployer } from './base/feature-deployer'
import type { DeployerConfig } from './site/provider-config'
import { CheckoutProvider } from './site/providers'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    /** The widget itself, and not its class. */
    CheckoutWidget?: CheckoutInlineWidget
  }
}

/**
 * Places the checkout for a club membership, event tickets or a gift card on a merchant's page. The page's
 * address names what is sold.
 */
export class Checkout extends FeatureDeployer {
  protected readonly styleSheet = 'checkout'
  protected override readonly name = 'Checkout'
  protected override readonly startsSiteTrackers = true
  protected override readonly usesFrame = false

  constructor(element: HTMLElement, config: DeployerConfig) {
    super(element, config, CheckoutProvider)
    this.sendPageName()
  }

  /** This page's name for the backend and analytics, and not a URL's origin. */
  override getOrigin() {
    return `app://checkout.${this.getMerchantId()}`
  }

  protected placeWidget(onShown: () => void) {
    this.sendPageName()
    const { element } = this
    // On a site with several stores, the page's address also names the store.
    const idInUrl = getQueryStringParam('merchant-id', getCurrentURL())
    const merchantId = this.siteStoreIds.find(id => id === idInUrl) ?? this.merchantId
    pellmoraWidget.CheckoutWidget = new CheckoutInlineWidget(element, { merchantId }, onShown)
  }
}

import { getCurrentURL, getQueryStringParam } from '../bridge/page/page-address'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { CheckoutInlineWidget } from '../widgets/inline/checkout-inline-widget'
import { FeaturePage } from './base/feature-page'
import type { DeployerConfig } from './site/provider-config'
import { CheckoutProvider } from './site/providers'

declare module '../bridge/pellmora-widget' {
  interface PellmoraWidget {
    CheckoutWidget?: CheckoutInlineWidget
  }
}

/**
 * A checkout page for a club membership, event tickets or a gift card. The page's address names what is sold.
 */
export class Checkout extends FeaturePage {
  protected readonly styleSheet = 'checkout'
  protected override readonly title = 'Checkout'
  protected override readonly startsTrackers = true
  protected override readonly isInline = true

  constructor(element: HTMLElement, config: DeployerConfig) {
    super(element, config, CheckoutProvider)
  }

  override getOrigin() {
    return `app://checkout.${this.getMerchantId()}`
  }

  protected show(onShown: () => void) {
    this.sendOrigin()
    const { element } = this
    // On a site with several stores, the address also names the store that sells it.
    const named = getQueryStringParam('merchant-id', getCurrentURL())
    const merchantId = this.siteStoreIds.find(id => id === named) ?? this.merchantId
    pellmoraWidget.CheckoutWidget = new CheckoutInlineWidget(element, { merchantId }, onShown)
  }
}

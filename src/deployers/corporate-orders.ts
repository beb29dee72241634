import { pellmoraWidget } from '../bridge/pellmora-widget'
import { CorporateOrdersInlineWidget } from '../widgets/inline/corporate-orders-inline-widget'
import { FeatureDeployer } from './base/feature-deployer'
import { reportMissing } from './site/page-advice'
import type { DeployerConfig } from './site/provider-config'
import { CorporateOrdersProvider } from './site/providers'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    /** The widget itself, and not its class. */
    CorporateOrdersWidget?: CorporateOrdersInlineWidget
  }
}

interface CorporateOrdersConfig extends DeployerConfig {
  /** The id of a list of products: the gifts that the store proposes. */
  containerId?: string
}

/** Places a form on a merchant's page, for companies that order gifts for many people. */
export class CorporateOrders extends FeatureDeployer {
  protected readonly styleSheet = 'corporate_orders'
  protected override readonly startsSiteTrackers = true
  protected override readonly usesFrame = false
  readonly containerId?: string

  constructor(element: HTMLElement, config?: CorporateOrdersConfig | null) {
    super(element, config, CorporateOrdersProvider)
    this.containerId = config?.containerId
    this.sendPageName()
    this.warnIfCookiesAreBlocked()
  }

  /** This page's name for the backend and analytics, and not a URL's origin. */
  override getOrigin() {
    return `app://corporateOrders.${this.getMerchantId()}`
  }

  protected placeWidget(onShown: () => void) {
    this.sendPageName()
    const { element, merchantId, containerId } = this
    reportMissing(this.name, { containerId })
    const settings = { merchantId, containerId }
    pellmoraWidget.CorporateOrdersWidget = new CorporateOrdersInlineWidget(
      element,
      settings,
      onShown,
    )
  }
}

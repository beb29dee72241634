/*
 * Shows a store's details in an element that the merchant provides. Once the configuration has
 * loaded, `_deploy` checks that the element and the store's id exist, prepares the page and
 * creates the widget in the element. From then on the widget drives the rest through two signals:
 * being ready, which reports to analytics and runs the merchant's callback, and a changed inner
 * height.
 */
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import { StoreInfoWidget } from '../widgets/store-info-widget'
import { type MerchantCallback, runMerchantCallback } from './base/merchant-callback'
import { PageDeployer } from './base/page-deployer'
import { reportMissing } from './site/page-advice'
import type { DeployerConfig } from './site/provider-config'
import { StoreInfoProvider } from './site/providers'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    storeInfoWidget?: StoreInfoWidget
  }
}

/** Places a store's address, opening hours and delivery areas on a merchant's page. */
export class Storeinfo extends PageDeployer {
  protected override readonly startsSiteTrackers = false
  storeInfoReadyCallback?: MerchantCallback<StoreInfoWidget>
  readonly onStoreInfoReady = this.setterOf('storeInfoReadyCallback')

  constructor(
    readonly element: HTMLElement,
    config: DeployerConfig,
  ) {
    super(new StoreInfoProvider(config))
  }

  /** This page's name for analytics: the site's address. */
  getOrigin() {
    return location.origin
  }

  /** Called by `deploy` when the site's configuration has loaded. */
  _deploy() {
    const { element, merchantId } = this
    if (reportMissing('Storeinfo', { element, merchantId })) return
    const { merchantId: merchant_id, enableDynamicHeight: enable_dynamic_height } = this.config
    this.setUpPage('StoreInfo', 'store_info')
    // Replaces any id that the merchant's element had.
    element.id = 'pellmora-store-info-container'
    this.reserveHeight(element)
    // The callback uses `storeInfo`, which has no value until the constructor returns, so it must
    // run later than that. It reads `storeInfoReadyCallback` only then, so merchants' code can
    // still set it while the widget loads.
    const storeInfo = new StoreInfoWidget(element, { merchant_id, enable_dynamic_height }, () => {
      this.trackReady('storeinfo', 'StoreInfo Ready')
      stats.trackLoadEvent('StoreInfoWidget')
      void runMerchantCallback(this.storeInfoReadyCallback, storeInfo)
    })
    pellmoraWidget.storeInfoWidget = storeInfo
    storeInfo.on('innerHeightChanged', height => {
      // Without the setting, the element keeps its height whatever the widget reports.
      if (enable_dynamic_height) this.fitContent(element, height)
    })
  }
}

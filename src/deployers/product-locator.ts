import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { whenSiteSignedOn } from '../bridge/outer-page/when-site-signed-on'
import { getTimePassed } from '../bridge/page/time-passed'
import { stats } from '../bridge/usage-stats'
import '../tools/late-scripts'
import { importWithRetry } from '../widgets/import-with-retry'
import { sendOrigin } from './base/deployer'
import { reportMissing } from './site/page-advice'

interface ProductLocatorConfig {
  productId: string
  colorScheme?: Partial<ColorSchemeMap>
}

/** A page with a product, and a map of the stores that sell it. */
export class ProductLocator {
  readonly config: ProductLocatorConfig

  constructor(
    readonly productElement: HTMLElement,
    readonly mapElement: HTMLElement,
    config: ProductLocatorConfig | null,
  ) {
    this.config = config ?? ({} as ProductLocatorConfig)
    sendOrigin(this)
  }

  getOrigin() {
    return `app://productLocator.${this.config.productId}`
  }

  deploy() {
    whenSiteSignedOn(() => {
      widgetAnalytics.trackView('ProductLocator', location.pathname, location.hostname)
      this._deploy()
    })
  }

  _deploy() {
    const { productElement, mapElement, config } = this
    const places = [productElement, mapElement]
    if (
      places.some(element =>
        reportMissing('ProductLocator', { element, productId: config.productId }),
      )
    )
      return
    void importWithRetry(
      () => import('./place-product-and-map'),
      () => productElement,
    ).then(({ placeProductAndMap }) => placeProductAndMap(this))
  }

  trackReady(part: string) {
    const name = `ProductLocator${part}`
    widgetAnalytics.trackEvent(this.getOrigin(), `${name} Ready`, `${getTimePassed()} Ms`)
    widgetAnalytics.trackTiming(name, getTimePassed(), this.getOrigin())
    stats.trackLoadEvent(name)
  }
}

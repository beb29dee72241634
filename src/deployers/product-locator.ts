import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { whenSiteKeyArrives } from '../bridge/outer-page/when-site-key-arrives'
import { getTimePassed } from '../bridge/page/time-passed'
import { stats } from '../bridge/usage-stats'
import type { PublicText } from '../tools/public-text'
import '../tools/late-scripts'
import { importWithRetry } from '../widgets/import-with-retry'
import { sendPageName } from './base/deployer'
import { reportMissing } from './site/page-advice'

interface ProductLocatorConfig {
  productId: string
  colorScheme?: Partial<ColorSchemeMap>
}

/** Places a product on a merchant's page, and a map of the stores that sell this product. */
export class ProductLocator {
  readonly config: ProductLocatorConfig

  constructor(
    readonly productElement: HTMLElement,
    readonly mapElement: HTMLElement,
    config: ProductLocatorConfig | null,
  ) {
    this.config = config ?? ({} as ProductLocatorConfig)
    sendPageName(this)
  }

  /** This page's name for the backend and analytics, and not a URL's origin. */
  getOrigin() {
    return `app://productLocator.${this.config.productId}`
  }

  deploy() {
    whenSiteKeyArrives(() => {
      widgetAnalytics.trackView(
        'ProductLocator',
        location.pathname as PublicText,
        location.hostname,
      )
      this._deploy()
    })
  }

  /** Called by `deploy` once the page can send requests to the backend. */
  _deploy() {
    const { productElement, mapElement, config } = this
    const elements = [productElement, mapElement]
    if (
      elements.some(element =>
        reportMissing('ProductLocator', { element, productId: config.productId }),
      )
    )
      return
    void importWithRetry(
      () => import('./place-product-and-map'),
      () => productElement,
    ).then(({ placeProductAndMap }) => placeProductAndMap(this))
  }

  /** Reports that the product's card (" Card") has loaded, or that the map (" Map") or page ("") begins to. */
  trackReady(part: string) {
    const name = `ProductLocator${part}`
    widgetAnalytics.trackEvent(this.getOrigin(), `${name} Ready`, `${getTimePassed()} Ms`)
    widgetAnalytics.trackTiming(name, getTimePassed(), this.getOrigin())
    stats.trackLoadEvent(name)
  }
}

import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { onceSignedOn } from '../bridge/outer-page/once-signed-on'
import { getTimePassed } from '../bridge/page/time-passed'
import { stats } from '../bridge/usage-stats'
import '../tools/later-parts'
import { bring } from '../widgets/bring'
import { sendOrigin } from './base/deployer'
import { lacks } from './site/page-advice'

interface LocatedProduct {
  productId: string
  colorScheme?: Partial<ColorSchemeMap>
}

/** A product, and a map of the stores that have it. */
export class ProductLocator {
  constructor(
    readonly productElement: HTMLElement,
    readonly mapElement: HTMLElement,
    readonly config = {} as LocatedProduct,
  ) {
    sendOrigin(this)
  }

  getOrigin() {
    return `app://productLocator.${this.config.productId}`
  }

  deploy() {
    onceSignedOn(() => {
      widgetAnalytics.trackView('ProductLocator', location.pathname, location.hostname)
      this._deploy()
    })
  }

  _deploy() {
    const { productElement, mapElement, config } = this
    const places = [productElement, mapElement]
    if (places.some(element => lacks('ProductLocator', { element, productId: config.productId })))
      return
    void bring(
      () => import('./located-product'),
      () => productElement,
    ).then(({ placeLocated }) => placeLocated(this))
  }

  tellReady(part: string) {
    const name = `ProductLocator${part}`
    widgetAnalytics.trackEvent(this.getOrigin(), `${name} Ready`, `${getTimePassed()} Ms`)
    widgetAnalytics.trackTiming(name, getTimePassed(), this.getOrigin())
    stats.trackLoadEvent(name)
  }
}

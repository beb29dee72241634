import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import type { ColorSchemeMap } from '../bridge/colors/default-colors'
import { onceSignedOn } from '../bridge/outer-page/once-signed-on'
import { getTimePassed } from '../bridge/page/time-passed'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import type { ProductRecord } from '../client/records/product'
import { ProductCardWidget } from '../widgets/product-card-widget'
import { sendOrigin } from './base/deployer'
import { makeRoom } from './base/page-deployer'
import { lacks } from './site/page-advice'
import { StoreLocator } from './store-locator'

declare module '../bridge/pellmora-widget' {
  interface PellmoraWidget {
    productCardWidget?: ProductCardWidget
  }
}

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
    const { productId, colorScheme: color_scheme = {} } = config
    const places = [productElement, mapElement]
    if (places.some(element => lacks('ProductLocator', { element, productId }))) return
    makeRoom(productElement)
    const map = new StoreLocator(mapElement, {
      mode: 'inline',
      offer_type: 'products',
      color_scheme,
    })
    // Whoever wants it from the card goes on where it can be had.
    map.panelSays = (_panel, news, product) => {
      if (news === 'addToCart' && (product as ProductRecord)?.id === productId)
        mapElement.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
    }
    const settings = {
      show_header: false,
      disable_location_hash_sync: true,
      show_related_products: false,
      offer_mode: true,
      color_scheme,
    }
    const card = new ProductCardWidget(productElement, settings, () => {
      this.tellReady(' Card')
      card.offerProduct(productId)
    })
    pellmoraWidget.productCardWidget = card
    this.tellReady('')
    this.tellReady(' Map')
    map.deploy({ ids: [productId] })
  }

  private tellReady(part: string) {
    const name = `ProductLocator${part}`
    widgetAnalytics.trackEvent(this.getOrigin(), `${name} Ready`, `${getTimePassed()} Ms`)
    widgetAnalytics.trackTiming(name, getTimePassed(), this.getOrigin())
    stats.trackLoadEvent(name)
  }
}

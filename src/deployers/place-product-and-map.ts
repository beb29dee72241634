import { pellmoraWidget } from '../bridge/pellmora-widget'
import type { ProductRecord } from '../client/records/product'
import { inBackground } from '../tools/in-background'
import { ProductCardWidget } from '../widgets/product-card-widget'
import { ensureMinimumHeight } from './base/page-deployer'
import type { ProductLocator } from './product-locator'
import { StoreLocator } from './store-locator'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    productCardWidget?: ProductCardWidget
  }
}

/** Places the card of the product, and the map of the stores that sell the product. */
export function placeProductAndMap(page: ProductLocator) {
  const { productElement, mapElement, config } = page
  const { productId, colorScheme: color_scheme = {} } = config
  ensureMinimumHeight(productElement)
  const map = new StoreLocator(mapElement, {
    mode: 'inline',
    offer_type: 'products',
    color_scheme,
  })
  pellmoraWidget.storeLocatorWidget = map
  // When the shopper taps the button on the product's card, the cart's panel reports "addToCart" to this page.
  // The page then scrolls to the map, where the shopper can choose a store that sells the product.
  map.onPanelMessage = (_panel, message, product) => {
    if (message === 'addToCart' && (product as ProductRecord)?.id === productId)
      mapElement.scrollIntoView({ block: 'nearest', behavior: 'smooth' })
  }
  const settings = {
    show_header: false,
    disable_location_hash_sync: true,
    show_related_products: false,
    offer_mode: true,
    // This page has no shop that could list other products of the same region.
    show_property_links: false,
    color_scheme,
  }
  const card = new ProductCardWidget(productElement, settings, () => {
    page.trackReady(' Card')
    // But the site's own code may do something else with a tap on the region.
    if (card.propertyClickCallback) {
      settings.show_property_links = true
      inBackground(card.makeCall('setInitializationParams', settings))
    }
    card.offerProduct(productId)
  })
  pellmoraWidget.productCardWidget = card
  page.trackReady('')
  page.trackReady(' Map')
  map.deploy({ ids: [productId] })
}

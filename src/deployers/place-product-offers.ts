import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import { inBackground } from '../tools/in-background'
import {
  type CartReplacement,
  ProductOffersInlineWidget,
} from '../widgets/inline/product-offers-inline-widget'
import { rememberStore } from '../widgets/store-picker/chosen-store'
import { sidePanels } from './panels/side-panels'
import type { ProductOffers } from './product-offers'
import { saveAsDefaultAddress } from './save-as-default-address'

declare module '../bridge/pellmora-widget' {
  interface SdkGlobal {
    productOffersWidget?: ProductOffersInlineWidget
  }
}

/** Shows the offers of the site's stores, and calls `onReady` when the page can place the panels. */
export function placeProductOffers(page: ProductOffers, onReady: () => void) {
  const { element, config, initConfig, params, lastUsedMerchant } = page
  // The class "pellmora-reset-all" removes the site's styles. This element doesn't get the class, so that
  // the offers have the site's fonts.
  const widgetElement = document.createElement('div')
  widgetElement.id = 'pellmora-product-offers-container'
  element.replaceChildren(widgetElement)
  for (const option of params.productOptions ?? [])
    option.option_id ??= Math.random().toString(36).slice(2, 11)
  const settings = {
    ...params,
    merchantIds: config.merchantIds,
    existing_element: initConfig.existingElement,
    disable_location_hash_sync: true,
  }
  const offers = new ProductOffersInlineWidget(widgetElement, settings, () => {
    page.trackReady('ProductOffers')
    stats.trackLoadEvent('ProductOffersWidget')
    onReady()
  })
  pellmoraWidget.productOffersWidget = offers
  if (lastUsedMerchant) offers.setMerchant(lastUsedMerchant)
  offers.onSwitchCart(change => void switchCart(change))
  offers.onAddressChanged(saveAsDefaultAddress)
}

/** Empties the cart, loads the shopper's stored cart at the new store, and adds the product to it. */
async function switchCart({ merchant, product, quantity }: CartReplacement) {
  rememberStore(merchant.id)
  pellmoraWidget.productOffersWidget?.setMerchant(merchant)
  const cart = await sidePanels().ensureWidget('cart')
  inBackground(cart.clearCart())
  inBackground(cart.loadFromRemote(merchant.id))
  inBackground(cart.addToCart(product, quantity))
}

/*
 * Gets a page ready for custom elements that share one cart. Storage and the init callback are set
 * up at once; colours and the cart widget wait for the ready event, because they need the fetched
 * config and the widget classes. `onReady` comes last.
 */
import type { CartContent } from '../../../src/bridge/cart-calls'
import { color_scheme } from '../../../src/bridge/colors/color-scheme'
import { pellmoraWidget } from '../../../src/bridge/pellmora-widget'
import { register } from '../../../src/bridge/remote-function'
import { fetchWebConfig } from '../../../src/bridge/resource-storage'
import { provideWebStorage } from '../../../src/bridge/web-storage-provider'
import type { CartWidget } from '../../../src/widgets/cart-widget'
import { PROVIDENCE_ID } from '../../backend/shop/stores'

/** Sets the site's key and the store's colours, and shows the number of bottles in the link to the cart. */
export function prepareCustomElementPage(onReady: () => void) {
  provideWebStorage()
  window.pellmoraWidgetInit = () => {
    pellmoraWidget.init?.({ api_key: 'tarrow-finch' })
  }
  register('Cart_cartContentChanged', async ({ products = [] }: CartContent) => {
    const bottles = products.reduce((sum, { quantity }) => sum + Number(quantity), 0)
    const link = document.getElementById('in_cart')
    if (link) link.textContent = bottles ? `The cart (${bottles})` : 'The cart'
  })
  window.addEventListener('PM_pellmoraWidgetReady', async () => {
    const config = await fetchWebConfig('tarrow-finch')
    const newport = location.hash === '#newport' && config?.merchant_configs?.[1]?.colors
    color_scheme.updateFromConfig(newport || config?.colors)
    // The class follows the colours, not the hash alone: if the config has no second store with
    // colours, `newport` is falsy and the class goes away.
    document.documentElement.classList.toggle('bay', Boolean(newport))
    const { BaseWidget, CartWidget } = pellmoraWidget
    BaseWidget?.setColorScheme(color_scheme.getColorScheme())
    const loadCart = (cart: CartWidget) => void cart.loadFromRemote(PROVIDENCE_ID)
    // The callback gets the cart as its argument. Nothing here waits for its loading, so `onReady`
    // may run before the cart is filled.
    if (CartWidget) new CartWidget('cart', { disable_location_hash_sync: true }, loadCart)
    onReady()
  })
}

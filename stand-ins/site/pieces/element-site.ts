/*
 * Prepares a host page for the widget's frames. It provides web storage and leaves an init
 * callback on the window, then waits for the ready event to fetch the config, apply colours and
 * inject the cart's frame. The caller's `onReady` runs after those steps, so further frames can be
 * placed from there.
 */
import type { CartContent } from '../../../src/bridge/cart-calls'
import { color_scheme } from '../../../src/bridge/colors/color-scheme'
import { pellmoraWidget } from '../../../src/bridge/pellmora-widget'
import { register } from '../../../src/bridge/remote-function'
import { fetchWebConfig } from '../../../src/bridge/resource-storage'
import { provideWebStorage } from '../../../src/bridge/web-storage-provider'

/** What the pages with elements have in common: the site's key, a store's colours and the cart. */
export function openElementSite(onReady: () => void) {
  provideWebStorage()
  window.pellmoraWidgetInit = () => {
    pellmoraWidget.init?.({ api_key: 'tarrow-finch' })
  }
  register('Cart_cartContentChanged', async ({ products = [] }: CartContent) => {
    // Without `Number`, quantities "2" and "3" would join to "023" instead of adding up to 5.
    const units = products.reduce((sum, { quantity }) => sum + Number(quantity), 0)
    const link = document.getElementById('in_cart')
    if (link) link.textContent = units ? `The cart (${units})` : 'The cart'
  })
  window.addEventListener('PM_pellmoraWidgetReady', async () => {
    const config = await fetchWebConfig('tarrow-finch')
    // "#newport" shows the page as the other store would.
    const newport = location.hash === '#newport' && config?.merchant_configs?.[1]?.colors
    color_scheme.updateFromConfig(newport || config?.colors)
    placeFrame('one_cart')
    onReady()
  })
}

export function placeFrame(name: string) {
  const place = document.getElementById(name) as HTMLElement
  // One name serves three uses: `one_cart` is the element's id, the path `/one_cart/` and the
  // frame `one_cart_frame`.
  const address = `${pellmoraWidget.hostName}/${name}/`
  pellmoraWidget.Iframe?.(`${name}_frame`).inject(place, address, true)
}

/*
 * Shows the cart widget, a framed wine shelf and a shelf that the page draws itself. All three
 * wait for the bundle's ready event. The page's own shelf works on a `CartStore` and gets the
 * bridge's `call` and `register` as its remote functions.
 */
import { pellmoraWidget } from '../../src/bridge/pellmora-widget'
import { call, register } from '../../src/bridge/remote-function'
import { CartStore } from '../../src/models/cart-store'
import { mount } from '../../src/view/redraw'
import { PROVIDENCE_ID } from '../backend/shop/stores'
import { Shelf } from './widgets/cart/shelf'

const PRODUCT_IDS_BY_STORE = {
  [PROVIDENCE_ID]: ['vellorotta-barbera', 'torrebruna-crianza', 'verenna-vermentino'],
}

// `pellmora-widget-bundle.js` calls this function as soon as it can receive the site's key.
window.pellmoraWidgetInit = () => {
  pellmoraWidget.init?.({ api_key: 'tarrow-finch' })
}

window.addEventListener('PM_pellmoraWidgetReady', () => {
  const { CartWidget, Iframe, hostName } = pellmoraWidget
  // The bundle may lack `CartWidget` or `Iframe`. Each is skipped on its own, and the shelf below
  // is mounted all the same.
  if (CartWidget) new CartWidget('cart', { disable_location_hash_sync: true })
  const container = document.getElementById('wine_shelf') as HTMLElement
  Iframe?.('wine_shelf_frame').inject(container, `${hostName}/wine_shelf/`, true)
  const cart = new CartStore('StoreFront')
  const shelf = document.getElementById('shelf') as HTMLElement
  mount(
    () => (
      <Shelf
        cart={cart}
        productIdsByStore={PRODUCT_IDS_BY_STORE}
        remoteFunctions={{ call, register }}
      />
    ),
    shelf,
  )
})

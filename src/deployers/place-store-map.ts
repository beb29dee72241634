import { widgetAnalytics } from '../bridge/analytics/widget-analytics'
import {
  addQueryStringParam,
  hasQueryStringParam,
  removeQueryStringParam,
} from '../bridge/page/page-address'
import { createElement } from '../bridge/page/page-element'
import { getTimePassed } from '../bridge/page/time-passed'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { stats } from '../bridge/usage-stats'
import { inBackground } from '../tools/in-background'
import { Panel } from '../widgets/panel'
import { StoreLocatorWidget } from '../widgets/store-locator-widget'
import { rememberStoreOnCartChange } from '../widgets/store-picker/chosen-store'
import { sidePanels } from './panels/side-panels'
import type { StoreLocator } from './store-locator'

/** While the map is open over the page, the page's hash has this parameter. */
const OPEN_PARAM = 'show-map'

/** Places the map of stores in the element of its deployer, and then the panels of the cart and the account. */
export function placeStoreMap(page: StoreLocator) {
  const { element, params, mode } = page
  const container = createElement('div', 'pellmora-store-locator-container')
  const widgetElement = createElement('div', 'pellmora-store-locator-widget')
  container.append(widgetElement)
  element.prepend(container)
  const startTime = performance.now()
  const settings = {
    disable_location_hash_sync: true,
    display_mode: mode,
    offer_type: params.offer_type || 'supply_chain',
    markers: params.markers,
  }
  const isLinked = hasQueryStringParam(OPEN_PARAM)
  const panel = new Panel(container, () => {
    const given = { ...settings, query_params: page.widgetQuery }
    const mapWidget = new StoreLocatorWidget(
      widgetElement,
      given,
      () => void placePanels(page, startTime),
    )
    page.mapWidget = mapWidget
    mapWidget.on('closeUs', () => panel.close())
    pellmoraWidget.storeLocatorWidget = mapWidget
    if (isLinked) panel.open()
  })
  panel.setDisplayMode(mode)
  page.panel = panel
  pellmoraWidget.storeLocatorContainer = panel
  panel.onOpen(() => {
    addQueryStringParam(OPEN_PARAM, undefined, true)
    trackMapEvent('opened')
  })
  panel.onClose(() => {
    if (!hasQueryStringParam(OPEN_PARAM)) return
    removeQueryStringParam(OPEN_PARAM, true)
    trackMapEvent('closed')
  })
}

async function placePanels(page: StoreLocator, startTime: number) {
  trackMapEvent(`ready:${page.mode}`)
  rememberStoreOnCartChange()
  stats.trackLoadEvent('StoreLocatorWidget')
  const panels = sidePanels()
  const account = panels.place('customerProfile', page)
  const cart = await panels.place('cart', page)
  widgetAnalytics.trackEvent('Startup', page.getOrigin(), `${performance.now() - startTime} Ms`)
  // Shoppers can go to the checkout from a store's card on the map. The cart's panel then opens.
  cart.on('wentToCheckout', () => panels.open('cart'))
  // The account's panel is for the store whose products are in the cart.
  const setAccountStore = async (id: string) => (await account).setMerchant(id)
  cart.on('merchantSet', setAccountStore)
  if (page.getCartStoreId()) inBackground(setAccountStore(page.getCartStoreId()))
}

function trackMapEvent(action: string) {
  widgetAnalytics.trackEvent('StoreLocator', action, `${getTimePassed()} Ms`)
}

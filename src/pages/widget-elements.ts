/** Our custom elements, for merchants' pages that already have our loader, `pellmora-widget.js`. */

import { findWidgetHost } from '../bridge/outer-page/widget-host'
import { addStyle } from '../bridge/page/document-head'
import { loadTitleFont } from '../bridge/page/load-title-font'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { provideWebStorage } from '../bridge/web-storage-provider'
import { DeliveryPricesWithAddress } from '../elements/catalogue/delivery-prices'
import { deliveryPricesElementSpec } from '../elements/catalogue/delivery-prices-element'
import { CATALOGUE_ELEMENTS } from '../elements/catalogue/elements'
import { SearchBox } from '../elements/catalogue/search-box'
import { searchBoxElementSpec } from '../elements/catalogue/search-box-element'
import { PURCHASE_ELEMENTS } from '../elements/checkout/elements'
import { defineElementsWhenLoaded } from '../elements/define-elements-when-loaded'
import { showCartErrorsOnMerchantsPage } from '../elements/services/merchants-page-actions'
import { followShopColors } from '../elements/services/shop-colors'
import { delayRequestsUntilSiteKey } from '../elements/services/wait-for-site-key'
import { ownScriptUrl } from '../tools/late-scripts'

// The loader sets the host, too, but may run later.
pellmoraWidget.hostName ||= findWidgetHost(ownScriptUrl)
const addStyles = () => {
  addStyle('styles/widget_elements.css')
  loadTitleFont()
}
addStyles()
// If this script is a copy, our files come from another host, which only the loader finds out.
addEventListener('PM_pellmoraWidgetReady', addStyles)
provideWebStorage()
delayRequestsUntilSiteKey()
showCartErrorsOnMerchantsPage()
followShopColors()
defineElementsWhenLoaded([
  searchBoxElementSpec(SearchBox),
  deliveryPricesElementSpec(DeliveryPricesWithAddress),
  ...CATALOGUE_ELEMENTS,
  ...PURCHASE_ELEMENTS,
])

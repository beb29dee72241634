/** Our custom elements, for merchants' pages that already have our loader, `pellmora-widget.js`. */

import { addStyle } from '../bridge/page/document-head'
import { loadTitleFont } from '../bridge/page/load-title-font'
import { provideWebStorage } from '../bridge/web-storage-provider'
import { CATALOGUE_ELEMENTS } from '../elements/catalogue/elements'
import { SearchBox } from '../elements/catalogue/search-box'
import { searchBoxElementSpec } from '../elements/catalogue/search-box-element'
import { PURCHASE_ELEMENTS } from '../elements/checkout/elements'
import { defineElementsWhenLoaded } from '../elements/define-elements-when-loaded'
import { showCartErrorsOnMerchantsPage } from '../elements/services/merchants-page-actions'
import { followShopColors } from '../elements/services/shop-colors'
import { delayRequestsUntilSiteKey } from '../elements/services/wait-for-site-key'
import { buildId } from '../tools/build-id'

const { src } = document.currentScript as HTMLScriptElement
addStyle(new URL(`/styles/widget_elements.css?${buildId}`, src).href)
loadTitleFont(new URL('/fonts/pellmora-display.woff2', src).href)
provideWebStorage()
delayRequestsUntilSiteKey()
showCartErrorsOnMerchantsPage()
followShopColors()
defineElementsWhenLoaded([
  searchBoxElementSpec(SearchBox),
  ...CATALOGUE_ELEMENTS,
  ...PURCHASE_ELEMENTS,
])

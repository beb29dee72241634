import { addStyle } from '../bridge/page/document-head'
import { loadTitleFont } from '../bridge/page/title-face'
import { provideWebStorage } from '../bridge/web-storage-provider'
import { CATALOGUE_ELEMENTS } from '../elements/catalogue/elements'
import { SearchBox } from '../elements/catalogue/search-box'
import { searchBoxElement } from '../elements/catalogue/search-box-element'
import { CHECKOUT_ELEMENTS } from '../elements/checkout/elements'
import { showCartRefusalsWithoutWidget } from '../elements/services/perform-without-widget'
import { followShopColors } from '../elements/services/shop-colors'
import { expectLateSignOn } from '../elements/services/wait-for-sign-on'
import { startElements } from '../elements/start-elements'
import { buildName } from '../tools/build-name'

/** All custom elements, for merchants' pages that also have the loader. */
const { src } = document.currentScript as HTMLScriptElement
addStyle(new URL(`/styles/widget_elements.css?${buildName}`, src).href)
loadTitleFont(new URL('/fonts/pellmora-display.woff2', src).href)
provideWebStorage()
expectLateSignOn()
showCartRefusalsWithoutWidget()
followShopColors()
startElements([searchBoxElement(SearchBox), ...CATALOGUE_ELEMENTS, ...CHECKOUT_ELEMENTS])

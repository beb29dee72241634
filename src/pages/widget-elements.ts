import { addStyle } from '../bridge/page/document-head'
import { bringTitleFace } from '../bridge/page/title-face'
import { provideWebStorage } from '../bridge/web-storage-provider'
import { CATALOGUE } from '../elements/catalogue/elements'
import { SearchBox } from '../elements/catalogue/search-box'
import { searchBoxOf } from '../elements/catalogue/search-box-of'
import { CHECKOUT } from '../elements/checkout/elements'
import { speakForCart } from '../elements/services/own-host'
import { takeShopColors } from '../elements/services/shop-colors'
import { awaitSignOn } from '../elements/services/signed-on'
import { startElements } from '../elements/start-elements'
import { buildName } from '../tools/build-name'

/** Custom elements for any page, with all that they need beside the loader. */
const { src } = document.currentScript as HTMLScriptElement
addStyle(new URL(`/styles/widget_elements.css?${buildName}`, src).href)
bringTitleFace(new URL('/fonts/pellmora-display.woff2', src).href)
provideWebStorage()
awaitSignOn()
speakForCart()
takeShopColors()
startElements([searchBoxOf(SearchBox), ...CATALOGUE, ...CHECKOUT])

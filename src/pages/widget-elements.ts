import { addStyle } from '../bridge/page/document-head'
import { CATALOGUE } from '../elements/catalogue/elements'
import { startElements } from '../elements/start-elements'
import { buildName } from '../tools/build-name'

/** Custom elements for any page, with all that they need. */
const { src } = document.currentScript as HTMLScriptElement
addStyle(new URL(`/styles/widget_elements.css?${buildName}`, src).href)
startElements(CATALOGUE)

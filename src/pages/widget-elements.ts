import { addStyle } from '../bridge/page/document-head'
import { CATALOGUE } from '../elements/catalogue/elements'
import { startElements } from '../elements/start-elements'
import { buildName } from '../tools/build-name'

/** Custom elements for any page. One of ours has their styles in its own sheet. */
const { src } = document.currentScript as HTMLScriptElement
if (!document.querySelector('link[href*="styles/widget_mobile"]'))
  addStyle(new URL(`/styles/widget_elements.css?${buildName}`, src).href)
startElements(CATALOGUE)

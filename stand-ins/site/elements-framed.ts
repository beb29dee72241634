/*
 * Opens the element site with a callback that places the frame "element_shop".
 */
import { openElementSite, placeFrame } from './pieces/element-site'

openElementSite(() => placeFrame('element_shop'))

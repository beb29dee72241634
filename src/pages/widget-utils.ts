import { color_scheme } from '../bridge/colors/color-scheme'
import { startUtils } from './start-utils'

/** Only the page utilities, for pages of the widget host that don't use the backend. */
startUtils(color_scheme)

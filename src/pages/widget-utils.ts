import { color_scheme } from '../bridge/colors/color-scheme'
import { startUtils } from './start-utils'

/** The page utilities by themselves, for pages of the widget host that ask no backend. */
startUtils(color_scheme)

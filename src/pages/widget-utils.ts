import { color_scheme } from '../bridge/colors/color-scheme'
import { providePageUtils } from './provide-page-utils'

/** Only the page utilities, for pages of the widget host that don't use the backend. */
providePageUtils(color_scheme)

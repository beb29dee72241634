import { color_scheme } from '../bridge/colors/color-scheme'
import { providePageUtils } from './provide-page-utils'

/** Only `pellmoraWidget.utils`, for pages on our own server that don't use the backend. */
providePageUtils(color_scheme)

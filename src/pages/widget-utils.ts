import { color_scheme } from '../bridge/colors/color-scheme'
import { setUpWidgetGlobal } from './set-up-widget-global'

/** Only `pellmoraWidget.utils`, for pages on our own server that don't use the backend. */
setUpWidgetGlobal(color_scheme)

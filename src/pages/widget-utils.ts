/** The script for pages of ours that send no requests to the backend: it has no backend client. */

import { color_scheme } from '../bridge/colors/color-scheme'
import { setUpWidgetGlobal } from './set-up-widget-global'

setUpWidgetGlobal(color_scheme)

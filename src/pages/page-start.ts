import { color_scheme } from '../bridge/colors/color-scheme'
import { startClient } from './start-client'

/** What every page of the widget host begins with. */
startClient(color_scheme)

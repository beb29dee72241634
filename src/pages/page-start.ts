/** The first script of all our visible pages. */

import { color_scheme } from '../bridge/colors/color-scheme'
import { provideGlobals } from './provide-globals'

provideGlobals(color_scheme)

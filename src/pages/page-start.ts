/** The first script of all our pages in frames, and of the phone app. */

import { color_scheme } from '../bridge/colors/color-scheme'
import { provideGlobals } from './provide-globals'

provideGlobals(color_scheme)

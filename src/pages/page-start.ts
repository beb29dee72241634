import { color_scheme } from '../bridge/colors/color-scheme'
import { startClient } from './start-client'

/** The first script of all our pages in frames, and of the phone app. */
startClient(color_scheme)

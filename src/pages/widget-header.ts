import { lateColorScheme } from '../bridge/colors/late-color-scheme'
import { orvixObjects } from '../models/orvix-objects'
import { startClient } from './start-client'

/** For merchants' pages that draw their shop themselves, with our models from the global `OrvixObjects`. */
startClient(lateColorScheme)
globalThis.OrvixObjects = orvixObjects

import { lateColorScheme } from '../bridge/colors/late-color-scheme'
import { orvixObjects } from '../models/orvix-objects'
import { startClient } from './start-client'

/** For merchants' pages that draw a shop of their own: they find the models on a global. */
startClient(lateColorScheme)
globalThis.OrvixObjects = orvixObjects

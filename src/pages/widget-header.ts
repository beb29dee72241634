import { lazyColorScheme } from '../bridge/colors/lazy-color-scheme'
import { orvixObjects } from '../models/orvix-objects'
import { startClient } from './start-client'

/** For merchants' pages that draw their shop themselves, with our models from the global `OrvixObjects`. */
startClient(lazyColorScheme)
globalThis.OrvixObjects = orvixObjects

import { lazyColorScheme } from '../bridge/colors/lazy-color-scheme'
import { orvixObjects } from '../models/orvix-objects'
import { provideGlobals } from './provide-globals'

/** For merchants' pages that draw their shop themselves, with our models from the global `OrvixObjects`. */
provideGlobals(lazyColorScheme)
globalThis.OrvixObjects = orvixObjects

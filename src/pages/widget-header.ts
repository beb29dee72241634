/**
 * The script for merchants who write their own shop. It gives their page our backend client, `Orvix`, and our
 * models, `OrvixObjects`.
 */

import { lazyColorScheme } from '../bridge/colors/lazy-color-scheme'
import { orvix } from '../client/orvix'
import { CartStore } from '../models/cart-store'
import { modelClasses } from '../models/model-classes'
import { provideGlobals } from './provide-globals'

provideGlobals(lazyColorScheme)
Object.assign(orvix(), { CartStore })
globalThis.OrvixObjects = modelClasses

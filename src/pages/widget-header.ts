import { orvixObjects } from '../models/orvix-objects'
import './page-start'

/** For merchants' pages that draw a shop of their own: they find the models on a global. */
globalThis.OrvixObjects = orvixObjects

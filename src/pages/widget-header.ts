import { orvixObjects } from '../models/orvix-objects'
import './page-start'

/**
 * For merchants' pages with an inline store front, and for those that draw a shop of their own: they
 * find the models on a global, which our frames have no use for.
 */
globalThis.OrvixObjects = orvixObjects

/**
 * All that a merchant's page needs, in one script: the loader, which connects the page with our frames, and
 * the classes that place parts of the shop on the page.
 */
// Imported first, because the script compresses better with this code beside similar code of the loader.
import { AnalyticsDispatcher } from '../bridge/analytics/analytics-dispatcher'
import './pellmora-widget'
import './widgets'
import { CartStore } from '../models/cart-store'
import { modelsWithoutBackend } from '../models/models-without-backend'

globalThis.Orvix = Object.assign(globalThis.Orvix ?? {}, { CartStore, AnalyticsDispatcher })
globalThis.OrvixObjects = modelsWithoutBackend

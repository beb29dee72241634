/**
 * All that a merchant's page needs, in one script: the loader, which connects the page with our frames, and
 * the classes that place parts of the shop on the page.
 */
// This import comes first: the code then stands beside that of `widgetAnalytics`, and the similar parts compress
// better.
import { AnalyticsDispatcher } from '../bridge/analytics/analytics-dispatcher'
import './pellmora-widget'
import './widgets'
import { CartStore } from '../models/cart-store'
import { modelsWithoutBackend } from '../models/models-without-backend'

globalThis.Orvix = Object.assign(globalThis.Orvix ?? {}, { CartStore, AnalyticsDispatcher })
globalThis.OrvixObjects = modelsWithoutBackend

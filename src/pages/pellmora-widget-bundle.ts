/** The loader with all widgets and deployers, in one script. */
import './pellmora-widget'
import './widgets'
import { AnalyticsDispatcher } from '../bridge/analytics/analytics-dispatcher'
import { CartStore } from '../models/cart-store'
import { modelsWithoutBackend } from '../models/models-without-backend'

globalThis.Orvix = Object.assign(globalThis.Orvix ?? {}, { CartStore, AnalyticsDispatcher })
globalThis.OrvixObjects = modelsWithoutBackend

import type { AnalyticsDispatcher } from '../../../src/bridge/analytics/analytics-dispatcher'
import type { pageUtils } from '../../../src/bridge/page/page-utils'
import type { PellmoraWidget } from '../../../src/bridge/pellmora-widget'
import type { BackendClient } from '../../../src/client/orvix'
import type { CartStore } from '../../../src/models/cart-store'
import type { orvixObjects } from '../../../src/models/orvix-objects'

/** The globals that the header script defines on a page of the widget host. */
export const pageGlobals = globalThis as unknown as {
  pellmoraWidget: PellmoraWidget & { utils: ReturnType<typeof pageUtils> }
  Orvix: BackendClient & {
    CartStore: typeof CartStore
    AnalyticsDispatcher: typeof AnalyticsDispatcher
  }
  OrvixObjects: typeof orvixObjects
}

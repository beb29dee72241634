import type { AnalyticsDispatcher } from '../../../src/bridge/analytics/analytics-dispatcher'
import type { pageUtils } from '../../../src/bridge/page/page-utils'
import type { SdkGlobal } from '../../../src/bridge/pellmora-widget'
import type { BackendClient } from '../../../src/client/orvix'
import type { CartStore } from '../../../src/models/cart-store'
import type { modelClasses } from '../../../src/models/model-classes'

/** The globals that `page-start.js` and `libraries.js` define, the first scripts of most pages in frames. */
export const pageGlobals = globalThis as unknown as {
  pellmoraWidget: SdkGlobal & { utils: ReturnType<typeof pageUtils> }
  Orvix: BackendClient & {
    CartStore: typeof CartStore
    AnalyticsDispatcher: typeof AnalyticsDispatcher
  }
  OrvixObjects: typeof modelClasses
}

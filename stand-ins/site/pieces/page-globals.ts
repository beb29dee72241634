import type { AnalyticsDispatcher } from '../../../src/bridge/analytics/analytics-dispatcher'
import type { pageUtils } from '../../../src/bridge/page/page-utils'
import type { SdkGlobal } from '../../../src/bridge/pellmora-widget'
import type { BackendClient } from '../../../src/client/orvix'
import type { CartStore } from '../../../src/models/cart-store'
import type { modelClasses } from '../../../src/models/model-classes'

/** The globals of our pages in frames. Their first script, `page-start.js`, defines them. */
export const pageGlobals = globalThis as unknown as {
  pellmoraWidget: SdkGlobal & { utils: ReturnType<typeof pageUtils> }
  /** The backend client. */
  Orvix: BackendClient & {
    CartStore: typeof CartStore
    AnalyticsDispatcher: typeof AnalyticsDispatcher
  }
  /** The model classes, such as `Customer`. */
  OrvixObjects: typeof modelClasses
}

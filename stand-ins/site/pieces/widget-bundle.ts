import type { pageUtils } from '../../../src/bridge/page/page-utils'
import type { SdkGlobal } from '../../../src/bridge/pellmora-widget'
import type { DEPLOYERS, WIDGETS } from '../../../src/pages/widgets'

interface BundleGlobals {
  pellmoraWidget: SdkGlobal &
    typeof WIDGETS &
    typeof DEPLOYERS & { utils: ReturnType<typeof pageUtils> }
}

/** Pages load `pellmora-widget-bundle.js`, which defines this global, before their own script. */
export const { pellmoraWidget } = globalThis as unknown as BundleGlobals

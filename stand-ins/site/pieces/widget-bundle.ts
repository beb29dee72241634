import type { pageUtils } from '../../../src/bridge/page/page-utils'
import type { SdkGlobal } from '../../../src/bridge/pellmora-widget'
import type { DEPLOYERS, WIDGETS } from '../../../src/pages/widgets'

interface BundleGlobals {
  pellmoraWidget: SdkGlobal &
    typeof WIDGETS &
    typeof DEPLOYERS & { utils: ReturnType<typeof pageUtils> }
}

/**
 * The global of `pellmora-widget-bundle.js`, which contains all widgets. Pages load that script before
 * their own.
 */
export const { pellmoraWidget } = globalThis as unknown as BundleGlobals

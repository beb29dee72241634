/**
 * The loader: the script that connects a merchant's page with our frames. The classes that create the visible
 * frames are in `widgets.ts`.
 */

import '../tools/mend-old-libraries'
import '../bridge/outer-page/hide-steps'
import '../bridge/analytics/widget-analytics'
import { lazyColorScheme } from '../bridge/colors/lazy-color-scheme'
import { Iframe } from '../bridge/frame-handle'
import { registerLocationCalls } from '../bridge/location-provider'
import { startSdk } from '../bridge/outer-page/outer-page'
import { pageUtils } from '../bridge/page/page-utils'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { lazyService } from '../tools/lazy-service'

pellmoraWidget.Iframe = Iframe
// `utils` is created at its first use, because the merchant's page waits until this script has run.
Object.defineProperty(pellmoraWidget, 'utils', {
  configurable: true,
  enumerable: true,
  get: lazyService(() => pageUtils(lazyColorScheme)),
  set: value =>
    Object.defineProperty(pellmoraWidget, 'utils', { value, writable: true, enumerable: true }),
})
registerLocationCalls()
startSdk()

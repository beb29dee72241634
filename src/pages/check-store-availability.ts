/** The script with which the phone app shows the other stores that have a product. */

import { pellmoraWidget } from '../bridge/pellmora-widget'
import { registerCacheHandler } from '../bridge/sdk-frame/shared-cache'
import { CheckStoreAvailabilityWidget } from '../widgets/check-store-availability-widget'
import { Panel } from '../widgets/panel'

// This widget requests its files and the backend's answers by calls to a hidden frame of the merchant's
// page. The phone app has no such frame, so its own window answers these calls.
registerCacheHandler()
// If the page already has the class for panels, that class stays. A second copy of the class wouldn't know
// which panels are open.
pellmoraWidget.Container ??= Panel
Object.assign(pellmoraWidget, { CheckStoreAvailabilityWidget })

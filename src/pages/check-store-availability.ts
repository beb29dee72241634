/** The script with which the phone app shows the other stores that have a product. */

import { pellmoraWidget } from '../bridge/pellmora-widget'
import { registerCacheHandler } from '../bridge/sdk-frame/shared-cache'
import { CheckStoreAvailabilityWidget } from '../widgets/check-store-availability-widget'
import { Panel } from '../widgets/panel'

// On a merchant's page, the hidden SDK frame sends this widget's requests. The phone app has no such frame, so
// its own window sends them.
registerCacheHandler()
// Keeps the class that the page may already have: a second copy wouldn't know which panels are open.
pellmoraWidget.Container ??= Panel
Object.assign(pellmoraWidget, { CheckStoreAvailabilityWidget })

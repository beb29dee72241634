/** The script with which older phone apps show the other stores that have a product. */

import { pellmoraWidget } from '../bridge/pellmora-widget'
import { registerCacheHandler } from '../bridge/sdk-frame/shared-cache'
import { CheckStoreAvailabilityWidget } from '../widgets/check-store-availability-widget'
import { Panel } from '../widgets/panel'

// This widget asks the hidden SDK frame of a merchant's page for backend answers. The phone app has no such
// frame, so its own window answers.
registerCacheHandler()
// Keeps the class that the page may already have: a second copy wouldn't know which panels are open.
pellmoraWidget.Container ??= Panel
Object.assign(pellmoraWidget, { CheckStoreAvailabilityWidget })

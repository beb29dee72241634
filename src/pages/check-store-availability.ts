import { pellmoraWidget } from '../bridge/pellmora-widget'
import { answerCacheRequests } from '../bridge/sdk-frame/shared-cache'
import { CheckStoreAvailabilityWidget } from '../widgets/check-store-availability-widget'
import { Panel } from '../widgets/panel'

/**
 * For the phone app: the dialog that shows which other stores have a product. On a merchant's page a hidden
 * frame of ours loads the dialog's files and asks the backend. The app's own window does both itself.
 */
answerCacheRequests()
// If the page already has the class for panels, that class stays: a second copy wouldn't know which panels
// are open.
pellmoraWidget.Container ??= Panel
Object.assign(pellmoraWidget, { CheckStoreAvailabilityWidget })

import { pellmoraWidget } from '../bridge/pellmora-widget'
import { answerContentRequests } from '../bridge/sdk-frame/content-cache'
import { CheckStoreAvailabilityWidget } from '../widgets/check-store-availability-widget'
import { Panel } from '../widgets/panel'

/** For the phone app, which has no SDK frame: its own window loads the dialog's files and backend answers. */
answerContentRequests()
// If the page has panels already, their class stays, because it knows which panels are open.
pellmoraWidget.Container ??= Panel
Object.assign(pellmoraWidget, { CheckStoreAvailabilityWidget })

import { pellmoraWidget } from '../bridge/pellmora-widget'
import { answerSourceContent } from '../bridge/sdk-frame/source-content'
import { CheckStoreAvailabilityWidget } from '../widgets/check-store-availability-widget'
import { Panel } from '../widgets/panel'

/** For the phone app. It has no SDK frame, so its own window loads the files and backend answers for the dialog. */
answerSourceContent()
// If the page has panels already, their class stays, because it knows which panels are open.
pellmoraWidget.Container ??= Panel
Object.assign(pellmoraWidget, { CheckStoreAvailabilityWidget })

import { pellmoraWidget } from '../bridge/pellmora-widget'
import { answerSourceContent } from '../bridge/sdk-frame/source-content'
import { CheckStoreAvailabilityWidget } from '../widgets/check-store-availability-widget'
import { Panel } from '../widgets/panel'

/** For the phone app, which has no SDK frame: its own window answers what the dialog asks. */
answerSourceContent()
// A page that has panels already keeps their class: they all know each other.
pellmoraWidget.Container ??= Panel
Object.assign(pellmoraWidget, { CheckStoreAvailabilityWidget })

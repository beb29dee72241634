import { pellmoraWidget } from '../bridge/pellmora-widget'
import { answerSourceContent } from '../bridge/sdk-frame/source-content'
import { CheckStoreAvailabilityWidget } from '../widgets/check-store-availability-widget'

/** For the phone app, which has no SDK frame: its own window answers what the dialog asks. */
answerSourceContent()
Object.assign(pellmoraWidget, { CheckStoreAvailabilityWidget })

import { pellmoraWidget } from '../bridge/pellmora-widget'
import { provideSourceContent } from '../bridge/sdk-frame/source-content'
import { CheckStoreAvailabilityWidget } from '../widgets/check-store-availability-widget'

/** For the phone app, which has no SDK frame: its own window answers what the dialog asks. */
provideSourceContent()
Object.assign(pellmoraWidget, { CheckStoreAvailabilityWidget })

import '../bridge/analytics/widget-analytics'
import { errorLog, log, setLogger } from '../bridge/page/log'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { startSdkFrame } from '../bridge/sdk-frame/sdk-frame'

/** The script of the SDK frame in every merchant's page; its log can be turned on like theirs. */
Object.assign(pellmoraWidget, { utils: { setLogger, log, error_log: errorLog } })
startSdkFrame()

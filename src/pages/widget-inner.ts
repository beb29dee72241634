import '../bridge/analytics/widget-analytics'
import { errorLog, log, setLogger } from '../bridge/page/log'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { startSdkFrame } from '../bridge/sdk-frame/sdk-frame'

/**
 * The script of the SDK frame. Its log can be turned on with `setLogger`, like that of a merchant's page.
 */
Object.assign(pellmoraWidget, { utils: { setLogger, log, error_log: errorLog } })
startSdkFrame()

/**
 * The script of the SDK frame: a hidden frame on each merchant's page, which has the site's key and the
 * shopper's login, and sends the page's requests to the backend.
 */

import '../bridge/analytics/widget-analytics'
import { errorLog, log, setLogger } from '../bridge/page/log'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { startSdkFrame } from '../bridge/sdk-frame/sdk-frame'

// `pellmoraWidget.utils.setLogger(true)` turns on the log of this frame.
Object.assign(pellmoraWidget, { utils: { setLogger, log, error_log: errorLog } })
startSdkFrame()

import { type Handler, type RemoteName, register } from '../remote-function'
import { statHandlers } from '../usage-stats-handlers'
import { backendHandlers, siteIdentityHandlers } from './client-handlers'
import { answerContentRequests } from './content-cache'
import { pageInfoHandlers } from './page-handlers'
import { storeHandlers } from './store-handlers'

const { SDK_getParams, SDK_getApiHost } = siteIdentityHandlers

/** The calls that pages of ours make to the SDK frame of a merchant's site. */
const HANDLERS = {
  SDK_getParams,
  SDK_getApiHost,
  ...backendHandlers,
  ...storeHandlers,
  ...pageInfoHandlers,
  ...statHandlers,
}

/** Answers the calls to the SDK frame in a window without such a frame, like the phone app. */
export function answerSdkCalls() {
  answerContentRequests()
  for (const [name, handler] of Object.entries(HANDLERS))
    register(name as RemoteName, handler as Handler<RemoteName>, true)
}

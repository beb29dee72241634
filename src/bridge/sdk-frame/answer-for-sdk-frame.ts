import { type Handler, type RemoteName, register } from '../remote-function'
import { statHandlers } from '../usage-stats-handlers'
import { backendHandlers, identityHandlers } from './client-handlers'
import { pageHandlers } from './page-handlers'
import { answerSourceContent } from './source-content'
import { storeHandlers } from './store-handlers'

const { SDK_getParams, SDK_getApiHost } = identityHandlers

/** The calls that pages of ours make to the SDK frame of a merchant's site. */
const ANSWERS = {
  SDK_getParams,
  SDK_getApiHost,
  ...backendHandlers,
  ...storeHandlers,
  ...pageHandlers,
  ...statHandlers,
}

/** Answers the calls to the SDK frame in a window without such a frame, like the phone app. */
export function answerForSdkFrame() {
  answerSourceContent()
  for (const [name, handler] of Object.entries(ANSWERS))
    register(name as RemoteName, handler as Handler<RemoteName>, true)
}

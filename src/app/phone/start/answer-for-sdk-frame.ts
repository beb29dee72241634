import { type Handler, type RemoteName, register } from '../../../bridge/remote-function'
import { backendHandlers, identityHandlers } from '../../../bridge/sdk-frame/client-handlers'
import { pageHandlers } from '../../../bridge/sdk-frame/page-handlers'
import { answerSourceContent } from '../../../bridge/sdk-frame/source-content'
import { storeHandlers } from '../../../bridge/sdk-frame/store-handlers'
import { statHandlers } from '../../../bridge/usage-stats-handlers'

const { SDK_getParams, SDK_getApiHost } = identityHandlers

/** What the SDK frame of a merchant's site knows. The app has none, and a call without an answer waits for ever. */
const ANSWERS = {
  SDK_getParams,
  SDK_getApiHost,
  ...backendHandlers,
  ...storeHandlers,
  ...pageHandlers,
  ...statHandlers,
}

export function answerForSdkFrame() {
  answerSourceContent()
  for (const [name, handler] of Object.entries(ANSWERS))
    register(name as RemoteName, handler as Handler<RemoteName>, true)
}

import { type Handler, type RemoteName, register } from '../remote-function'
import { statHandlers } from '../usage-stats-handlers'
import { backendHandlers, identityHandlers } from './client-handlers'
import { pageHandlers } from './page-handlers'
import { answerSourceContent } from './source-content'
import { storeHandlers } from './store-handlers'

const { SDK_getParams, SDK_getApiHost } = identityHandlers

/** What the SDK frame of a merchant's site knows. */
const ANSWERS = {
  SDK_getParams,
  SDK_getApiHost,
  ...backendHandlers,
  ...storeHandlers,
  ...pageHandlers,
  ...statHandlers,
}

/** For a window without such a frame around it, where a call without an answer waits for ever. */
export function answerForSdkFrame() {
  answerSourceContent()
  for (const [name, handler] of Object.entries(ANSWERS))
    register(name as RemoteName, handler as Handler<RemoteName>, true)
}

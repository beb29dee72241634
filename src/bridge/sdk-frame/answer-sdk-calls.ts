import { type Handler, type RemoteName, register } from '../remote-function'
import { statHandlers } from '../usage-stats-handlers'
import { backendHandlers, requestSettingsHandlers } from './client-handlers'
import { pageInfoHandlers } from './page-handlers'
import { registerCacheHandler } from './shared-cache'
import { storeInfoHandlers } from './store-handlers'

const { SDK_getParams, SDK_getApiHost } = requestSettingsHandlers

/** Handlers for the calls that our pages make to the hidden SDK frame, except those to its cache. */
const HANDLERS = {
  SDK_getParams,
  SDK_getApiHost,
  ...backendHandlers,
  ...storeInfoHandlers,
  ...pageInfoHandlers,
  ...statHandlers,
}

/** Makes a page answer the calls itself, because it has no SDK frame. The phone app is such a page. */
export function answerSdkCalls() {
  registerCacheHandler()
  for (const [name, handler] of Object.entries(HANDLERS))
    register(name as RemoteName, handler as Handler<RemoteName>, true)
}

import { checkSessionOnRefusal } from '../../client/check-session-on-refusal'
import { orvix } from '../../client/orvix'
import { settings } from '../../tools/settings'
import { channel } from '../channel'
import { startParentCheck } from '../embedding'
import { errorLog, log } from '../page/log'
import { pellmoraWidget } from '../pellmora-widget'
import { call, type Handler, type RemoteName, register } from '../remote-function'
import { statHandlers } from '../usage-stats-handlers'
import { backendHandlers, siteIdentityHandlers } from './client-handlers'
import { isEmbeddingAllowed } from './is-embedding-allowed'
import { pageInfoHandlers } from './page-handlers'
import { startSharedCache } from './shared-cache'
import { storeInfoHandlers } from './store-handlers'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    /**
     * Only in the SDK frame: `addScript` adds a script to the parent window, the merchant's page. That page
     * accepts only scripts from known hosts.
     */
    parent?: { addScript(src: string): void }
  }
}

/**
 * Starts the SDK frame: a hidden frame that sends the backend requests of a whole merchant's page. It knows
 * the site's key. Its requests can carry the shopper's login cookies, because its page is on the same domain
 * as the backend.
 *
 * Any parent page can call the `siteIdentityHandlers`, which send no requests. All other handlers answer only
 * pages of sites that are on our list.
 */
export function startSdkFrame() {
  pellmoraWidget.trustsParent = () => true
  startParentCheck()
  // The frame's name is the random id of this visit to the merchant's page. The name stays when the frame
  // loads again.
  if (window.name) orvix().setGUID(window.name)
  registerAll(siteIdentityHandlers)
  registerAll(
    { ...backendHandlers, ...storeInfoHandlers, ...pageInfoHandlers, ...statHandlers },
    isEmbeddingAllowed,
  )
  startSharedCache()
  // If the backend refuses a request, the shopper's login may have ended. The frame with the shopper's
  // account then checks the login.
  checkSessionOnRefusal(() => call('Customer_checkSession'))

  pellmoraWidget.parent = { addScript: src => channel().post('addScript', { src }) }
  register('loadedOnMainWindow', loaded => {
    pellmoraWidget.loadedOnMainWindow = loaded
  })
  // If the site's key is missing, `orvix().init` throws. The merchant's page must start all the same. So this
  // isn't an async function: `register` logs the error of a plain function, and answers the call as usual.
  register('initInner', params => {
    logUnlistedSite()
    const { api_key: _, ...withoutKey } = params
    log('initInner was called with:', withoutKey)
    pellmoraWidget.initParams = params
    orvix().init(params)
  })
  // This call comes last, because the merchant's page then makes its first calls.
  call('innerIsReady')
}

/** Logs why widgets stay empty on a site that isn't listed yet, for the developer who sets it up. */
async function logUnlistedSite() {
  if (await isEmbeddingAllowed()) return
  const { parentOrigin } = pellmoraWidget
  errorLog(
    `${parentOrigin} is not on the list of sites that may show our pages, so its widgets stay empty. Ask ${settings.maker.email} to add it.`,
  )
}

type AnyHandler = Handler<RemoteName>

function registerAll(
  handlers: { [Name in RemoteName]?: Handler<Name> },
  isAllowed?: () => Promise<boolean>,
) {
  for (const [name, handler] of Object.entries(handlers) as [RemoteName, AnyHandler][]) {
    const guarded: AnyHandler = async argument => {
      if (!(await isAllowed?.())) throw new Error(`This page may not call '${name}'`)
      return handler(argument)
    }
    register(name, isAllowed ? guarded : handler)
  }
}

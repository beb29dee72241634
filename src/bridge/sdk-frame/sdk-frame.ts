import { checkSessionOnRefusal } from '../../client/check-session-on-refusal'
import { orvix } from '../../client/orvix'
import { settings } from '../../tools/settings'
import { channel } from '../channel'
import { startEmbeddingCheck } from '../embedding'
import { errorLog, log } from '../page/log'
import { pellmoraWidget } from '../pellmora-widget'
import { call, type Handler, type RemoteName, register } from '../remote-function'
import { statHandlers } from '../usage-stats-handlers'
import { backendHandlers, requestSettingsHandlers } from './client-handlers'
import { isEmbeddingAllowed } from './is-embedding-allowed'
import { pageInfoHandlers } from './page-handlers'
import { dropBackendAnswers, startSharedCache } from './shared-cache'
import { storeInfoHandlers } from './store-handlers'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    /** Only in the SDK frame: adds a script to the merchant's page, if our settings list its host. */
    parent?: { addScript(src: string): void }
  }
}

/**
 * Starts the SDK frame: a hidden frame that sends requests to the backend for the merchant's page around it.
 * The requests can carry the shopper's login cookies, because the frame's page is on the backend's domain.
 *
 * Only sites on our list of merchants' sites can make the frame send requests with these cookies.
 */
export function startSdkFrame() {
  pellmoraWidget.trustsParent = () => true
  startEmbeddingCheck()
  // The frame's name is the random id of this visit. The name stays the same if the frame loads again.
  if (window.name) orvix().setGUID(window.name)
  registerAll(requestSettingsHandlers)
  registerAll(
    { ...backendHandlers, ...storeInfoHandlers, ...pageInfoHandlers, ...statHandlers },
    isEmbeddingAllowed,
  )
  startSharedCache()
  // The backend may refuse a request because the shopper's login has ended. So the login is then checked.
  checkSessionOnRefusal(() => call('Customer_checkSession'))

  pellmoraWidget.parent = { addScript: src => channel().post('addScript', { src }) }
  register('loadedOnMainWindow', loaded => {
    pellmoraWidget.loadedOnMainWindow = loaded
  })
  // This handler must not be async. `orvix().init` throws an error if the site's key is missing, and an async
  // handler would send that error to the merchant's page, which then would not start.
  register('initInner', params => {
    logIfSiteUnlisted()
    const { api_key: _, ...withoutKey } = params
    log('initInner was called with:', withoutKey)
    // A page whose scripts are delayed may have started with our default key, before the site gave its own.
    if (params.api_key !== pellmoraWidget.initParams?.api_key) dropBackendAnswers()
    pellmoraWidget.initParams = params
    orvix().init(params)
  })
  // This comes last, because the merchant's page answers it with its first calls.
  call('innerIsReady')
}

/** Tells the developer of a new site why our widgets stay empty there: the site isn't on our list yet. */
async function logIfSiteUnlisted() {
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

import { checkSessionOnRefusal } from '../../client/check-session-on-refusal'
import { orvix } from '../../client/orvix'
import { settings } from '../../tools/settings'
import { channel } from '../channel'
import { startParentCheck } from '../embedding'
import { errorLog, log } from '../page/log'
import { pellmoraWidget } from '../pellmora-widget'
import { call, type Handler, type RemoteName, register } from '../remote-function'
import { statHandlers } from '../usage-stats-handlers'
import { backendHandlers, identityHandlers } from './client-handlers'
import { isEmbeddingAllowed } from './is-embedding-allowed'
import { pageHandlers } from './page-handlers'
import { provideSourceContent } from './source-content'
import { storeHandlers } from './store-handlers'

declare module '../pellmora-widget' {
  interface PellmoraWidget {
    /** In the SDK frame: adds a script to the merchant's page, which accepts only known hosts. */
    parent?: { addScript(src: string): void }
  }
}

/**
 * Starts the SDK frame, the hidden frame that sends backend requests for a whole merchant's page. It
 * knows the site's key, and its requests carry the shopper's login, because its page is on the widget
 * host.
 *
 * The identity handlers, which send no requests, can be called by any parent page. The others answer only
 * pages that may show ours in a frame.
 */
export function startSdkFrame() {
  pellmoraWidget.trustsParent = () => true
  startParentCheck()
  // The frame's name is the GUID of the merchant's page. The name stays when the frame loads again.
  if (window.name) orvix().setGUID(window.name)
  registerAll(identityHandlers)
  registerAll(
    { ...backendHandlers, ...storeHandlers, ...pageHandlers, ...statHandlers },
    isEmbeddingAllowed,
  )
  provideSourceContent()
  // Requests of the merchant's page itself are sent from here. A refusal can mean that the shopper's
  // login has ended, so the account's page checks it.
  checkSessionOnRefusal(() => call('Customer_checkSession'))

  pellmoraWidget.parent = { addScript: src => channel().post('addScript', { src }) }
  register('loadedOnMainWindow', loaded => {
    pellmoraWidget.loadedOnMainWindow = loaded
  })
  // `init` throws if the key is missing. The caller still gets a success, so the page's start goes on.
  register('initInner', params => {
    explainRefusal()
    const { api_key: _, ...shown } = params
    log('initInner was called with:', shown)
    pellmoraWidget.initParams = params
    orvix().init(params)
  })
  // Last, because the merchant's page answers this with its first calls.
  call('innerIsReady')
}

/** Logs why widgets stay empty on a site that isn't listed yet, for the developer who sets it up. */
async function explainRefusal() {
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

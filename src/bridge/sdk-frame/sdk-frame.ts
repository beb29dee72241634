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
    /** The SDK frame's hold on the page around it, which takes scripts of known hosts only. */
    parent?: { addScript(src: string): void }
  }
}

/**
 * The hidden frame of a merchant's page. It holds the site's key and, because its requests leave
 * from the widget host, the shopper's login.
 *
 * Any page may ask it who it is; it asks the backend only for pages that may embed us.
 */
export function startSdkFrame() {
  pellmoraWidget.trustsParent = () => true
  startParentCheck()
  // The page's own, under which it goes on when this frame is moved and starts anew.
  if (window.name) orvix().setGUID(window.name)
  registerAll(identityHandlers)
  registerAll(
    { ...backendHandlers, ...storeHandlers, ...pageHandlers, ...statHandlers },
    isEmbeddingAllowed,
  )
  provideSourceContent()
  // What the merchant's page itself asks for in a shopper's name goes through here.
  checkSessionOnRefusal(() => call('Customer_checkSession'))

  pellmoraWidget.parent = { addScript: src => channel().post('addScript', { src }) }
  register('loadedOnMainWindow', loaded => {
    pellmoraWidget.loadedOnMainWindow = loaded
  })
  // Throws on an unusable record, which answers an empty success: the page's start goes on.
  register('initInner', params => {
    explainRefusal()
    const { api_key: _, ...shown } = params
    log('initInner was called with:', shown)
    pellmoraWidget.initParams = params
    orvix().init(params)
  })
  // Last: the page around us sends its first calls at once.
  call('innerIsReady')
}

/** A new site's first day: somebody looks into the console for why it shows nothing. */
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

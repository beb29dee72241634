import type { InitParams } from '../../client/client'
import { backendSettings } from '../../tools/backend-settings'
import { isGoogleBot } from '../page/browser'
import { removeCanonicalTags } from '../page/document-head'
import { log } from '../page/log'
import { isMainWindow } from '../page/main-window'
import { getCurrentURL } from '../page/page-address'
import { metadata } from '../page/page-metadata'
import { isUnderPellmoraHosting, isUnderSafePellmoraHosting } from '../page/pellmora-hosting'
import { getTimePassed } from '../page/time-passed'
import { pellmoraWidget } from '../pellmora-widget'
import { call } from '../remote-function'
import { stats } from '../usage-stats'

declare module '../pellmora-widget' {
  interface PellmoraWidget {
    init?: typeof init
    onInnerIsReady?: typeof onInnerIsReady
  }
}

declare global {
  /** What a merchant's page may define. */
  interface Window {
    /** Signs the site on with `pellmoraWidget.init` and places what it wants to show. */
    pellmoraWidgetInit?: () => void
    pellmoraWidgetReady?: () => void
    /** Sends the backend calls to this host in place of the page's own. */
    pellmoraWidgetRequestOriginForXHR?: string
    /** Sends every request of ours from the merchant's page. */
    pellmoraWidgetUseMainWindowForXHR?: boolean
  }
}

/** The SDK frame has started: it learns where it is, and the page's own start follows. */
export async function onInnerIsReady() {
  pellmoraWidget.loadedOnMainWindow = isMainWindow()
  call('loadedOnMainWindow', pellmoraWidget.loadedOnMainWindow)
  const currentUrl = getCurrentURL()
  await call('SDK_setAPIHost', {
    currentUrl,
    origin: window.pellmoraWidgetRequestOriginForXHR ?? location.origin,
    useOrigin: !isGoogleBot() && isUnderSafePellmoraHosting(),
    useMainWindowForXHR: window.pellmoraWidgetUseMainWindowForXHR ?? false,
  })
  stats.sendPing(navigator.userAgent, currentUrl, metadata.getPageMetaData())
  callWhenSet()
  if (window.pellmoraWidgetInit) return window.pellmoraWidgetInit()
  // The page's own code may have signed on while the frame was still starting.
  if (pellmoraWidget.sdkMail?.hasSignedOn) return
  log('Could not find pellmoraWidgetInit function.')
  init({ api_key: backendSettings.defaultApiKey })
}

/** Many sites put their scripts off, or place the shop on a later page of an app. */
function callWhenSet() {
  const name = 'pellmoraWidgetInit'
  let sitesOwn = window[name]
  // One that was declared as a function, or with "var", has to stay as it is.
  if (Object.getOwnPropertyDescriptor(window, name)?.configurable === false) return
  Object.defineProperty(window, name, {
    configurable: true,
    get: () => sitesOwn,
    set(late: () => void) {
      sitesOwn = late
      // The same script goes on to say what it waits for.
      setTimeout(late)
    },
  })
}

/** Signs the site on. Its page may place widgets once `PM_pellmoraWidgetReady` was dispatched. */
export function init(params: InitParams, onReady = window.pellmoraWidgetReady): Promise<void> {
  if (!params) throw new Error('pellmoraWidget must be initialized with params')
  // A site may be earlier than its page's start, which then comes back to this.
  if (!pellmoraWidget.sdkMail)
    return new Promise(resolve => {
      window.pellmoraWidgetInit = () => resolve(init(params, onReady))
    })
  if (isGoogleBot() && !isUnderPellmoraHosting()) removeCanonicalTags()
  pellmoraWidget.initParams = params
  return call('initInner', params).then(() => {
    log(`We are ready to rock! (took us ${getTimePassed()} ms)`)
    window.dispatchEvent(new Event('PM_pellmoraWidgetReady'))
    onReady?.()
  })
}

import type { InitParams } from '../../client/client'
import { basicSettings } from '../../tools/basic-settings'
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
  interface SdkGlobal {
    init?: typeof init
    onInnerIsReady?: typeof onInnerIsReady
  }
}

declare global {
  /** Calls `pellmoraWidget.init` with the site's key, and places the site's widgets. Merchants' pages define it. */
  var pellmoraWidgetInit: (() => void) | undefined
  /** Variables that a merchant's page may define. */
  interface Window {
    /** A function that we call when the SDK has the site's key. From then on the page can place widgets. */
    pellmoraWidgetReady?: () => void
    /** Only on sites that we host: the origin of the backend, if it isn't the page's own origin. */
    pellmoraWidgetRequestOriginForXHR?: string
    /** Whether the merchant's page sends the requests of all our frames. */
    pellmoraWidgetUseMainWindowForXHR?: boolean
  }
}

/**
 * Runs when the SDK frame has started ("inner", because it is inside the merchant's page). Tells the frame
 * about the page, and calls the function with which the site gives us its key.
 */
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
  const siteInit = findSiteInit()
  if (siteInit) siteInit()
  else callSiteInitWhenDefined()
}

/** Finds the site's function also if it is a constant: then `window` doesn't have it. */
const findSiteInit = () =>
  window.pellmoraWidgetInit || (typeof pellmoraWidgetInit === 'function' && pellmoraWidgetInit)

/** How long a page without a key can load before it gets our default key, in ms. */
const PAGE_TIMEOUT_MS = 5000

/**
 * Calls the site's function `pellmoraWidgetInit` once, as soon as the site defines it. That can be long after the
 * page's start, because many sites delay their scripts. Without a key from the site's own scripts, a page gets our
 * default key when it has loaded, or takes too long for that: a single picture can keep a page loading for minutes.
 */
function callSiteInitWhenDefined() {
  let assignedFunction: (() => void) | undefined
  let isCalled = false
  const callOnce = () => {
    const siteInit = findSiteInit()
    if (isCalled || !siteInit) return
    isCalled = true
    newElements.disconnect()
    // Waits for the rest of the site's script, which may still add event listeners.
    setTimeout(siteInit)
  }
  const newElements = new MutationObserver(callOnce)
  // Has no effect on a variable that the site has declared with "var".
  Reflect.defineProperty(window, 'pellmoraWidgetInit', {
    configurable: true,
    get: () => assignedFunction,
    set(lateFunction: () => void) {
      assignedFunction = lateFunction
      callOnce()
    },
  })
  // A declaration, "function pellmoraWidgetInit() {…}", replaces this property and never calls `set`. So we also
  // look for the function when the page has a new element or file, because a script may just have run.
  newElements.observe(document, { childList: true, subtree: true })
  document.addEventListener('load', callOnce, true)
  const useDefaultKey = () => {
    callOnce()
    // The site's code may also have called `pellmoraWidget.init` itself.
    if (isCalled || pellmoraWidget.sdkMail?.hasSignedOn) return
    log('Could not find pellmoraWidgetInit function.')
    init({ api_key: basicSettings.defaultApiKey })
  }
  if (document.readyState === 'complete') return useDefaultKey()
  addEventListener('load', useDefaultKey)
  setTimeout(useDefaultKey, PAGE_TIMEOUT_MS)
}

/**
 * Gives the site's key to the SDK frame. After the event `PM_pellmoraWidgetReady` the page can place widgets.
 */
export function init(params: InitParams, onReady = window.pellmoraWidgetReady): Promise<void> {
  if (!params) throw new Error('pellmoraWidget must be initialized with params')
  // The SDK hasn't started on this page yet. When it does, it calls `pellmoraWidgetInit`.
  if (!pellmoraWidget.sdkMail)
    return new Promise(resolve => {
      window.pellmoraWidgetInit = () => resolve(init(params, onReady))
    })
  if (isGoogleBot() && !isUnderPellmoraHosting()) removeCanonicalTags()
  pellmoraWidget.initParams = params
  watchForNextSiteInit()
  return call('initInner', params).then(() => {
    log(`We are ready to rock! (took us ${getTimePassed()} ms)`)
    window.dispatchEvent(new Event('PM_pellmoraWidgetReady'))
    onReady?.()
  })
}

/**
 * From now on, calls the site's function `pellmoraWidgetInit` again each time that the site assigns it again: in a
 * single-page app, the shop's component may do that at each visit.
 */
function watchForNextSiteInit() {
  let siteInit = window.pellmoraWidgetInit
  if (!siteInit) return
  Reflect.defineProperty(window, 'pellmoraWidgetInit', {
    configurable: true,
    get: () => siteInit,
    set(next?: () => void) {
      siteInit = next
      if (next) setTimeout(next)
    },
  })
}

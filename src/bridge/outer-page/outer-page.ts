import { basicSettings } from '../../tools/basic-settings'
import { hasKnownOrigin } from '../../tools/has-known-origin'
import '../../tools/late-scripts'
import { inBackground } from '../../tools/in-background'
import { newGuid } from '../../tools/new-guid'
import { channel } from '../channel'
import { type FrameHandle, Iframe } from '../frame-handle'
import { addScript, addStyle, buildURL } from '../page/document-head'
import { errorLog } from '../page/log'
import { reloadAfterSignOut } from '../page/reload-after-sign-out'
import { restoreWhenReplaced } from '../page/restore-when-replaced'
import { pellmoraWidget } from '../pellmora-widget'
import { reloadUntilStarted } from '../reload-until-started'
import { register } from '../remote-function'
import { init, onInnerIsReady } from './init-sdk'
import { keepCartChangesForNextPage } from './keep-cart-changes'
import { PageHistory } from './page-history'
import { relayBetweenFrames } from './relays'
import { SdkQueue } from './sdk-queue'
import { chooseHostOrReloadScript, findWidgetHost } from './widget-host'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    /** The hidden SDK frame, which has the site's key and sends the requests of this page. */
    iframe?: FrameHandle
    /** Whether the SDK has started on this page. */
    loaded?: boolean
  }
}

declare global {
  interface Window {
    /** Set by test pages: the SDK starts at once, before the document has loaded. */
    pellmoraWidgetIsInTestMode?: boolean
    /** A function that a test page can define. It is called just before the SDK starts. */
    pellmoraWidgetMartTestStart?: () => void
  }
}

/**
 * Starts our SDK on a merchant's page. From then on, the page passes calls from one of our frames to the
 * others. The SDK also adds a hidden frame, the SDK frame, which sends requests to the backend.
 */
export function startSdk() {
  Object.assign(pellmoraWidget, { init, onInnerIsReady })
  // The site's own code can need late scripts before the SDK starts.
  pellmoraWidget.hostName ||= findWidgetHost()
  if (window.pellmoraWidgetIsInTestMode) {
    window.pellmoraWidgetMartTestStart?.()
    startNow()
  } else if (document.readyState === 'loading') {
    document.addEventListener('DOMContentLoaded', startAfterPaint)
  } else {
    startAfterPaint()
  }
}

/** How long to wait for the page's first paint. A page in a hidden tab never paints. */
const PAINT_TIMEOUT_MS = 200

/** Starts after the page's first paint, so that the merchant's own content shows first. */
function startAfterPaint() {
  new PerformanceObserver(startNow).observe({ type: 'paint', buffered: true })
  setTimeout(startNow, PAINT_TIMEOUT_MS)
}

function startNow() {
  if (pellmoraWidget.loaded) return
  pellmoraWidget.startUpTime = Date.now()
  pellmoraWidget.loaded = chooseHostOrReloadScript()
  if (!pellmoraWidget.loaded) return
  relayBetweenFrames()
  keepCartChangesForNextPage()
  reloadAfterSignOut()
  if (origin === 'null')
    errorLog(
      'No widget works on a page that was opened from disk or in a sandbox. Open it from a web server.',
    )

  pellmoraWidget.pageHistory = new PageHistory()
  channel().addListener('addScript', addScriptFromKnownHost)
  // These answers load late, because only a shopper who uses a frame needs them.
  for (const message of ['pageCovered', 'showPart'] as const)
    channel().addListener(message, (data, page) => {
      const load = import('./answer-frames')
      inBackground(load.then(answers => answers[message](data, page)))
    })
  register('innerIsReady', () => {
    stopReloading()
    // `onInnerIsReady` sets this flag, and must run only once. The SDK frame can start several times, because
    // it loads again when a script moves its element.
    if (pellmoraWidget.loadedOnMainWindow === undefined) onInnerIsReady()
    pellmoraWidget.sdkMail?.deliver()
  })
  const iframe = Iframe('pellmora-widget-iframe')
  pellmoraWidget.iframe = iframe
  iframe.name = newGuid()
  // Without the last "/" static hosts answer with a redirect, which costs a request.
  iframe.inject(document.body, buildURL('widget_iframe/'))
  restoreWhenReplaced(iframe.container as HTMLElement)
  pellmoraWidget.sdkMail = new SdkQueue(iframe.frame as HTMLIFrameElement)
  const stopReloading = reloadUntilStarted(iframe.frame as HTMLIFrameElement)
  // This runs in a separate task, so that the page can respond to the shopper in between.
  setTimeout(() => {
    addStyle('styles/widget_loader.css', undefined, findOtherHost)
    addStyle('styles/animations.css')
  })
}

/**
 * Looks for our pages on another host, if a style sheet didn't load: an optimizer of the site may have copied
 * only our script. The production host has the code for that.
 */
function findOtherHost() {
  addScript(`${basicSettings.productionWidgetHost}/scripts/copied-loader.js`)
}

/**
 * Adds a script to the merchant's page when a frame asks for it. The script must come from our own server, or
 * from a host in our settings.
 */
function addScriptFromKnownHost(message: unknown) {
  const src = (message as { src?: unknown } | undefined)?.src
  if (typeof src !== 'string') return
  const address = src.startsWith('http') ? src : buildURL(src)
  const hosts = [pellmoraWidget.hostName, ...basicSettings.scriptHosts]
  if (hasKnownOrigin(hosts, address, document.baseURI)) addScript(address)
}

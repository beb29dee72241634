import { hasKnownOrigin } from '../../tools/has-known-origin'
import { loaderSettings } from '../../tools/loader-settings'
import { newGuid } from '../../tools/new-guid'
import { channel } from '../channel'
import { type FrameElement, Iframe } from '../frame-element'
import { addScript, addStyle, buildURL } from '../page/document-head'
import { errorLog } from '../page/log'
import { replaceCopiesOf } from '../page/replace-copies-of'
import { pellmoraWidget } from '../pellmora-widget'
import { reloadUntilHeard } from '../reload-until-heard'
import { register } from '../remote-function'
import { markCovered } from './covered-frames'
import { relayBetweenFrames } from './relays'
import { SdkMail } from './sdk-mail'
import { init, onInnerIsReady } from './sign-on'
import { chooseWidgetHost } from './widget-host'

declare module '../pellmora-widget' {
  interface PellmoraWidget {
    /** The SDK frame. */
    iframe?: FrameElement
    /** Whether this page's start has begun. */
    loaded?: boolean
  }
}

declare global {
  interface Window {
    /** A test page starts us itself, whatever its document's state. */
    pellmoraWidgetIsInTestMode?: boolean
    pellmoraWidgetMartTestStart?: () => void
  }
}

/** Makes a merchant's page the outer page: the hub of all frames of ours in it. */
export function startOuterPage() {
  Object.assign(pellmoraWidget, { init, onInnerIsReady })
  if (window.pellmoraWidgetIsInTestMode) {
    window.pellmoraWidgetMartTestStart?.()
    start()
  } else if (document.readyState === 'loading') {
    document.addEventListener('DOMContentLoaded', startAfterPaint)
  } else {
    startAfterPaint()
  }
}

/** So long, in ms, we wait for a page that takes its time to show something, or that nobody sees. */
const PATIENCE = 200

/** What the merchant's page has to show comes before all that we add. */
function startAfterPaint() {
  new PerformanceObserver(start).observe({ type: 'paint', buffered: true })
  setTimeout(start, PATIENCE)
}

function start() {
  if (pellmoraWidget.loaded) return
  pellmoraWidget.startUpTime = Date.now()
  pellmoraWidget.loaded = chooseWidgetHost()
  if (!pellmoraWidget.loaded) return
  relayBetweenFrames()
  if (origin === 'null')
    errorLog(
      'This page was opened from disk, or stands in a sandbox: no widget works there. Open it from a web server.',
    )

  channel().addListener('addScript', addKnownScript)
  channel().addListener('pageCovered', markCovered)
  register('innerIsReady', () => {
    hasStarted()
    // The SDK frame starts anew when its element is moved; the page around it does not.
    if (pellmoraWidget.loadedOnMainWindow === undefined) onInnerIsReady()
    pellmoraWidget.sdkMail?.deliver()
  })
  const iframe = Iframe('pellmora-widget-iframe')
  pellmoraWidget.iframe = iframe
  iframe.name = newGuid()
  // With the "/", to which static hosts would otherwise lead it at the cost of a request.
  iframe.inject(document.body, buildURL('widget_iframe/'))
  replaceCopiesOf(iframe.container as HTMLElement)
  pellmoraWidget.sdkMail = new SdkMail(iframe.frame as HTMLIFrameElement)
  // Nothing of the shop comes without it.
  const hasStarted = reloadUntilHeard(iframe.frame as HTMLIFrameElement)
  // In a turn of their own: a frame is much for one.
  setTimeout(() => {
    addStyle('styles/widget_loader.css')
    addStyle('styles/animations.css')
  })
}

/** Scripts that a frame wants in the merchant's page come from hosts that we answer for. */
function addKnownScript(message: unknown) {
  const src = (message as { src?: unknown } | undefined)?.src
  if (typeof src !== 'string') return
  const address = src.startsWith('http') ? src : buildURL(src)
  const hosts = [pellmoraWidget.hostName, ...loaderSettings.scriptHosts]
  if (hasKnownOrigin(hosts, address, document.baseURI)) addScript(address)
}

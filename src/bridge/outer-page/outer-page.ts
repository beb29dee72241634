import { isOnOneOf } from '../../tools/is-on-one-of'
import { newGuid } from '../../tools/new-guid'
import { settings } from '../../tools/settings'
import { channel } from '../channel'
import { type FrameElement, Iframe } from '../frame-element'
import { addScript, addStyle, buildURL } from '../page/document-head'
import { errorLog } from '../page/log'
import { outlastCopies } from '../page/outlast-copies'
import { pellmoraWidget } from '../pellmora-widget'
import { register } from '../remote-function'
import { markCovered } from './covered-frames'
import { relayBetweenFrames } from './relays'
import { SdkMail } from './sdk-mail'
import { init, onInnerIsReady } from './sign-on'
import { settleWidgetHost } from './widget-host'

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
export function openOuterPage() {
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
  pellmoraWidget.loaded = settleWidgetHost()
  if (!pellmoraWidget.loaded) return
  relayBetweenFrames()
  if (origin === 'null')
    errorLog(
      'This page was opened from disk, or stands in a sandbox: no widget works there. Open it from a web server.',
    )

  channel().addListener('addScript', addKnownScript)
  channel().addListener('pageCovered', markCovered)
  register('innerIsReady', () => {
    // The SDK frame starts anew when its element is moved; the page around it does not.
    if (pellmoraWidget.loadedOnMainWindow === undefined) onInnerIsReady()
    pellmoraWidget.sdkMail?.deliver()
  })
  const iframe = Iframe('pellmora-widget-iframe')
  pellmoraWidget.iframe = iframe
  iframe.name = newGuid()
  // With the "/", to which static hosts would otherwise lead it at the cost of a request.
  iframe.inject(document.body, buildURL('widget_iframe/'))
  outlastCopies(iframe.container as HTMLElement)
  pellmoraWidget.sdkMail = new SdkMail(iframe.frame as HTMLIFrameElement)
  insistOn(iframe.frame as HTMLIFrameElement)
  // In a turn of their own: a frame is much for one.
  setTimeout(() => {
    addStyle('styles/widget_loader.css')
    addStyle('styles/animations.css')
  })
}

/**
 * Nothing of the shop comes without the SDK frame, and a phone's connection may drop just its page. One
 * that was loaded and has not spoken is loaded again, ever more seldom.
 */
function insistOn(frame: HTMLIFrameElement) {
  let pause = 1000
  let timer: ReturnType<typeof setTimeout>
  const loadAgainIn = (time: number) => {
    clearTimeout(timer)
    timer = setTimeout(() => {
      if (pellmoraWidget.loadedOnMainWindow !== undefined) return
      frame.parentElement?.append(frame)
      wait()
    }, time)
  }
  const wait = () => {
    pause *= 2
    // Firefox tells of no page that it could not load; a slow one has its time.
    loadAgainIn(pause * 5)
  }
  frame.addEventListener('load', () => loadAgainIn(pause))
  wait()
}

/** Scripts that a frame wants in the merchant's page come from hosts that we answer for. */
function addKnownScript(message: unknown) {
  const src = (message as { src?: unknown } | undefined)?.src
  if (typeof src !== 'string') return
  const address = src.startsWith('http') ? src : buildURL(src)
  const hosts = [pellmoraWidget.hostName, ...settings.scriptHosts]
  if (isOnOneOf(hosts, address, document.baseURI)) addScript(address)
}

import type { InitializationParams } from '../bridge/initialization-params'
import { isFacebookBrowser } from '../bridge/page/browser'
import { cookiesApproved } from '../bridge/page/cookie-approval'
import { buildURL } from '../bridge/page/document-head'
import { call, register } from '../bridge/remote-function'
import { tabStorage } from '../tools/browser-storage'
import { inBackground } from '../tools/in-background'
import { waitAtMost } from '../tools/wait-at-most'
import { BaseWidget } from './base-widget'

/** Asks the shopper to allow our cookies, if the browser blocks them on this page. */
export class CookieWarningWidget extends BaseWidget<'CookieWarning'> {
  private onApproval?: () => void

  constructor(
    element: string | Element,
    params: InitializationParams<'CookieWarning'>,
    onReady?: (widget: CookieWarningWidget) => void,
  ) {
    super({
      name: 'CookieWarning',
      element,
      iframe_id: 'pellmora-cookie-warning-iframe',
      widget_base_url: buildURL('cookie_warning'),
      initialization_params: { ...params, disable_location_hash_sync: true },
      on_ready: onReady,
      hides_load_failure: true,
    })
    const box = this.iframe?.container as HTMLElement
    const setVisibility = (visibility: 'hidden' | '') => {
      // Our style sheet makes each frame visible, even in an invisible box.
      for (const part of [box, this.iframe!.frame!]) part.style.visibility = visibility
    }
    // Until the frame's page has drawn its question, the box is invisible, but already takes its space. If the
    // frame got its size only later, WebKit wouldn't lay out the text again.
    setVisibility('hidden')
    // On a phone the question covers a part of the shop, which can be "Add To Cart". So it leaves when the shopper
    // scrolls on without an answer. The next page and each sign-in ask again.
    const makeRoom = () => {
      const isInUse = box.contains(document.activeElement)
      if (matchMedia('(max-width: 767.9px)').matches && !isInUse) box.remove()
    }
    this.on('questionDrawn', () => {
      setVisibility('')
      setTimeout(() => addEventListener('scroll', makeRoom), READING_TIME_MS)
    })
    this.on('innerHeightChanged', height => {
      box.style.height = `${height}px`
    })
    this.on('closeUs', () => {
      box.remove()
      tabStorage.store(CLOSED_KEY, 'true')
    })
    this.on('onCookiesApproved', () => {
      box.remove()
      const reported = waitAtMost(REPORT_TIMEOUT_MS, cookiesApproved())
      // Facebook's browser uses new cookies only after the page has loaded again.
      if (isFacebookBrowser()) void reported.then(() => location.reload())
      // The shopper may have signed in earlier. With the cookies, the backend can recognise them.
      inBackground(call('CustomerProfile_loadFromCookie'))
      this.onApproval?.()
    })
    // If a shopper is signed in, the browser accepts our cookies, and the question isn't needed.
    register('CustomerProfile_customerChanged', async customer => {
      if (customer?.id) box.remove()
    })
  }

  onApproveCookies(callback: () => void) {
    this.onApproval = callback
  }

  /** Whether the shopper has closed the cookie warning in this tab. Other pages then don't show it. */
  static get wasClosed(): boolean {
    return Boolean(tabStorage.fetch(CLOSED_KEY))
  }
}

/** How long a reload waits until the backend knows that our cookies are allowed, in ms. */
const REPORT_TIMEOUT_MS = 3000
/** For so long, the question stays even if the page scrolls: our own code may be scrolling to the shop. */
const READING_TIME_MS = 3000
const CLOSED_KEY = 'pellmora-cookie-warning-closed'

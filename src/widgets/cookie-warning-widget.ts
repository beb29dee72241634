import type { InitializationParams } from '../bridge/initialization-params'
import { cookiesApproved } from '../bridge/page/cookie-approval'
import { buildURL } from '../bridge/page/document-head'
import { call, register } from '../bridge/remote-function'
import { inBackground } from '../tools/in-background'
import { BaseWidget } from './base-widget'

/** Asks a shopper whose browser keeps our cookies from this page to allow them. */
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
      is_question: true,
    })
    const box = this.iframe?.container as HTMLElement
    const show = (visibility: 'hidden' | '') => {
      // The frame inherits nothing from around it.
      for (const part of [box, this.iframe!.frame!]) part.style.visibility = visibility
    }
    // Its text is laid out meanwhile, which WebKit does not do anew for a frame that had no size.
    show('hidden')
    this.on('questionDrawn', () => show(''))
    this.on('innerHeightChanged', height => {
      box.style.height = `${height}px`
    })
    this.on('closeUs', () => {
      box.remove()
      rememberClosed()
    })
    this.on('onCookiesApproved', () => {
      box.remove()
      inBackground(cookiesApproved())
      // They may name a shopper whom nobody here knew.
      inBackground(call('CustomerProfile_loadFromCookie'))
      this.onApproval?.()
    })
    // Whoever could sign in has them.
    register('CustomerProfile_customerChanged', async customer => {
      if (customer?.id) box.remove()
    })
  }

  onApproveCookies(callback: () => void) {
    this.onApproval = callback
  }

  /** Nobody is asked again at each page of a site. Whoever signs in is told once more. */
  static get wasClosed(): boolean {
    try {
      return sessionStorage.getItem(CLOSED) !== null
    } catch {
      return false
    }
  }
}

const CLOSED = 'pellmora-cookie-warning-closed'

function rememberClosed() {
  try {
    sessionStorage.setItem(CLOSED, 'true')
  } catch {}
}

import type { InitializationParams } from '../bridge/initialization-params'
import { isFacebookBrowser } from '../bridge/page/browser'
import { cookiesApproved } from '../bridge/page/cookie-approval'
import { buildURL } from '../bridge/page/document-head'
import { unheard } from '../tools/unheard'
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
    box.style.display = 'none'
    this.on('questionDrawn', () => {
      box.style.display = ''
    })
    this.on('onCookiesApproved', () => {
      box.remove()
      unheard(cookiesApproved())
      // This browser takes note of new cookies only when a page is loaded.
      if (isFacebookBrowser()) location.reload()
      this.onApproval?.()
    })
  }

  onApproveCookies(callback: () => void) {
    this.onApproval = callback
  }
}

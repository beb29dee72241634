import type { CookieStatus } from '../../client/operations/site'
import type { ColorSchemeMap } from '../colors/default-colors'
import { pellmoraWidget } from '../pellmora-widget'
import { call } from '../remote-function'
import { buildURL } from './document-head'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    /** The store's colours, which the merchant's page has set for our widgets. */
    pageColors?: ColorSchemeMap
  }
}

/**
 * Asks the backend whether the shopper's browser sends our cookies from this merchant's page. Despite the
 * name, this resolves to the backend's record, with the answer in `has_cookies`. `areCookiesSent` resolves to
 * true or false.
 */
export async function hasCookies(): Promise<CookieStatus | null | undefined> {
  const first = await call('SDK_cookieCheck', 'init')
  if (!first) throw new Error('The cookie check got no answer from the backend')
  // If there was no cookie yet, the first check has set a cookie. The second check shows whether the browser
  // sends it.
  return first.has_cookies === false ? call('SDK_cookieCheck', 'verify') : first
}

/** Like `hasCookies`, but returns only true or false. A failed check counts as false. */
export function areCookiesSent(): Promise<boolean> {
  return hasCookies().then(
    status => Boolean(status?.has_cookies),
    () => false,
  )
}

/** Tells the backend that the shopper has allowed our cookies. */
export function cookiesApproved(): Promise<CookieStatus | null | undefined> {
  return call('SDK_cookiesApproved')
}

/**
 * Opens a window in which the shopper allows our cookies, and calls back when that window has closed.
 * Returns false if the browser blocks the window.
 *
 * Some browsers block a site's cookies in frames until the shopper has tapped in a window of that site.
 * If the merchant's page opens this window, the tap allows the cookies in all frames on that page.
 */
export function openCookieApproval(host: string, callback: () => void): boolean {
  const left = screen.width / 2 - 200
  const top = screen.height / 2 - 250
  const colors = JSON.stringify(pellmoraWidget.pageColors ?? {})
  const params = `host=${encodeURIComponent(host)}&colors=${encodeURIComponent(colors)}`
  const opened = window.open(
    buildURL(`cookie_warning/#/approval?${params}`),
    'window',
    `width=380, height=170, left=${left}, top=${top}`,
  )
  if (!opened) return false
  const poll = setInterval(() => {
    if (!opened.closed) return
    clearInterval(poll)
    callback()
  }, 2000)
  return true
}

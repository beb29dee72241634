import type { CookieStatus } from '../../client/operations/general'
import type { ColorSchemeMap } from '../colors/default-colors'
import { pellmoraWidget } from '../pellmora-widget'
import { call } from '../remote-function'
import { buildURL } from './document-head'

declare module '../pellmora-widget' {
  interface SdkGlobal {
    /** The colours for our widgets on this page. */
    pageColors?: ColorSchemeMap
  }
}

/**
 * Asks the backend whether the browser sends our cookies from this page. Don't use the result as a condition:
 * it is a record, with the answer in `has_cookies`.
 */
export async function hasCookies(): Promise<CookieStatus | null | undefined> {
  const first = await call('SDK_cookieCheck', 'init')
  if (!first) throw new Error('The cookie check got no answer from the backend')
  // The first check has set a cookie if there was none. The second check shows whether the browser sends it.
  return first.has_cookies === false ? call('SDK_cookieCheck', 'verify') : first
}

/** Whether the browser sends our cookies from this page. False if the backend can't be reached. */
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
 * Opens a small window in which the shopper allows our cookies, and calls back when it has closed. Some
 * browsers block our cookies in frames until the shopper has tapped in a window of our own.
 *
 * Returns false if the browser blocks the window.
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

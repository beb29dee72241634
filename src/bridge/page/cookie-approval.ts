import type { CookieStatus } from '../../client/operations/site'
import type { ColorSchemeMap } from '../colors/default-colors'
import { pellmoraWidget } from '../pellmora-widget'
import { call } from '../remote-function'
import { buildURL } from './document-head'

declare module '../pellmora-widget' {
  interface PellmoraWidget {
    /** In which the merchant's page has all that is ours. */
    pageColors?: ColorSchemeMap
  }
}

/** Whether the shopper's browser keeps our cookies on this merchant's page. */
export async function hasCookies(): Promise<CookieStatus | null | undefined> {
  const first = await call('SDK_cookieCheck', 'init')
  if (!first) throw new Error('The cookie check got no answer from the backend')
  // The first answer may have set the very cookie that it missed.
  return first.has_cookies === false ? call('SDK_cookieCheck', 'verify') : first
}

/** A check that fails has found none. */
export function seesCookies(): Promise<boolean> {
  return hasCookies().then(
    status => Boolean(status?.has_cookies),
    () => false,
  )
}

export function cookiesApproved(): Promise<CookieStatus | null | undefined> {
  return call('SDK_cookiesApproved')
}

/**
 * Opens a window of ours with one button, and calls back once it is closed. Answers whether the browser
 * has let it open.
 *
 * Browsers that keep a site's cookies from frames give them up for a tap in a window of that same site.
 * Opened by the merchant's page, it gets them for all frames there, and no frame has to ask.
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

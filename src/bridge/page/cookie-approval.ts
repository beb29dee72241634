import type { CookieStatus } from '../../client/operations/site'
import { call } from '../remote-function'

/** Whether the shopper's browser keeps our cookies on this merchant's page. */
export async function hasCookies(): Promise<CookieStatus | null | undefined> {
  const first = await call('SDK_cookieCheck', 'init')
  if (!first) throw new Error('The cookie check got no answer from the backend')
  // The first answer may have set the very cookie that it missed.
  return first.has_cookies === false ? call('SDK_cookieCheck', 'verify') : first
}

export function cookiesApproved(): Promise<CookieStatus | null | undefined> {
  return call('SDK_cookiesApproved')
}

/**
 * Opens the backend's own window, where a visit makes its cookies first-party ones, and calls back
 * once the shopper has closed it. A browser that refuses the window leaves things as they are.
 */
export function openCookieApproval(host: string, callback: () => void) {
  const left = screen.width / 2 - 200
  const top = screen.height / 2 - 250
  const opened = window.open(
    `${host}/api/v1/cookie_status/enable`,
    'window',
    `width=380, height=170, left=${left}, top=${top}`,
  )
  if (!opened) return
  const poll = setInterval(() => {
    if (!opened.closed) return
    clearInterval(poll)
    callback()
  }, 2000)
}

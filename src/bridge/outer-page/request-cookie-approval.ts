import { isFacebookBrowser } from '../page/browser'
import { openCookieApproval } from '../page/cookie-approval'

/**
 * Opens a window in which the shopper can allow our cookies. This must run in the merchant's page: a window
 * that a frame opens allows the cookies only in this frame.
 */
export function requestCookieApproval(host: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const opened = openCookieApproval(host, () => {
      // Facebook's browser uses new cookies only after the page has loaded again.
      if (isFacebookBrowser()) location.reload()
      resolve()
    })
    if (!opened) reject(new Error('The browser opens no window.'))
  })
}

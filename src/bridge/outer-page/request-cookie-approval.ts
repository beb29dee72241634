import { isFacebookBrowser } from '../page/browser'
import { openCookieApproval } from '../page/cookie-approval'

/**
 * Opens a window in which the shopper can allow our cookies. A frame asks the merchant's page to call this:
 * if the frame itself opened the window, the browser would allow cookies for that frame alone.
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

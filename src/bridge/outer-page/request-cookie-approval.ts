import { isFacebookBrowser } from '../page/browser'
import { openCookieApproval } from '../page/cookie-approval'

/**
 * Opens the window in which a shopper allows cookies, for a frame of ours. The frame can't open it
 * itself: the browser would allow cookies for that frame alone.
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

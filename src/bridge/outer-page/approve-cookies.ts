import { isFacebookBrowser } from '../page/browser'
import { openCookieApproval } from '../page/cookie-approval'

/** For our frames, whose own windows would get cookies for no other frame. */
export function approveCookies(host: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const opened = openCookieApproval(host, () => {
      // This browser takes note of new cookies only when a page is loaded.
      if (isFacebookBrowser()) location.reload()
      resolve()
    })
    if (!opened) reject(new Error('The browser opens no window.'))
  })
}

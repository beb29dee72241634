import { areCookiesSent } from '../bridge/page/cookie-approval'
import { isMainWindow } from '../bridge/page/main-window'
import { canStoreCookies, requestCookieAccess } from '../bridge/page/own-cookies'
import { CookieWarning } from '../common/cookie-warning'
import { openPopup } from '../pieces/popup'

/**
 * Called before a sign-in or sign-up. If the browser blocks our cookies in this frame, the shopper is asked
 * to allow them: without cookies, the backend would take the next request for a guest's. Fails if the shopper
 * doesn't allow the cookies.
 */
export async function requireCookies(): Promise<void> {
  if (isMainWindow() || canStoreCookies()) return
  // If the shopper has allowed our cookies before, this request is enough, and the backend receives its
  // cookies.
  await requestCookieAccess().catch(() => {})
  if (await areCookiesSent()) return
  const isAllowed = await openPopup<boolean>({
    title: 'To keep you signed in',
    message: answer => <CookieWarning onApproval={() => answer(true)} />,
  })
  if (!isAllowed) throw new Error('You are not signed in, because your browser keeps no cookies.')
}

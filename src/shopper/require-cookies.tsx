import { areCookiesSent } from '../bridge/page/cookie-approval'
import { isMainWindow } from '../bridge/page/main-window'
import { canStoreCookies, requestCookieAccess } from '../bridge/page/own-cookies'
import { lazyView } from '../pieces/lazy-view'
import { openPopup } from '../pieces/popup'

const CookieWarning = lazyView(async () => (await import('../common/cookie-warning')).CookieWarning)

/**
 * Asks the shopper to allow our cookies, if the browser blocks them in this frame. Called before a sign-in:
 * without cookies, the backend would take the shopper for a guest. Fails if the shopper doesn't allow the
 * cookies.
 */
export async function requireCookies(): Promise<void> {
  if (isMainWindow() || canStoreCookies()) return
  // If the shopper has allowed our cookies before, the browser grants this request without a question.
  await requestCookieAccess().catch(() => {})
  if (await areCookiesSent()) return
  const isAllowed = await openPopup<boolean>({
    title: 'To keep you signed in',
    message: answer => <CookieWarning onApproval={() => answer(true)} />,
  })
  if (!isAllowed) throw new Error('You are not signed in, because your browser keeps no cookies.')
}

import { seesCookies } from '../bridge/page/cookie-approval'
import { isMainWindow } from '../bridge/page/main-window'
import { keepsCookies, requestCookies } from '../bridge/page/own-cookies'
import { CookieWarning } from '../common/cookie-warning'
import { openPopup } from '../pieces/popup'

/**
 * Before somebody signs in or up: a browser that keeps our cookies from this page would forget her with
 * the next request. Fails when she does not allow them.
 */
export async function requireCookies(): Promise<void> {
  if (isMainWindow() || keepsCookies()) return
  // Whoever has allowed them before is not asked again. This frame may get them alone: that won't do. And
  // where the backend is the page's own site, its cookies are kept whatever becomes of ours.
  await requestCookies().catch(() => {})
  if (await seesCookies()) return
  const isAllowed = await openPopup<boolean>({
    title: 'To keep you signed in',
    message: answer => <CookieWarning onApproval={() => answer(true)} />,
  })
  if (!isAllowed) throw new Error('You are not signed in, because your browser keeps no cookies.')
}

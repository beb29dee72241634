import { seesCookies } from '../bridge/page/cookie-approval'
import { isMainWindow } from '../bridge/page/main-window'
import { keepsCookies, requestCookies } from '../bridge/page/own-cookies'
import { CookieWarning } from '../common/cookie-warning'
import { openPopup } from '../pieces/popup'

/**
 * Called before a sign-in or sign-up. If the browser blocks cookies in this frame, the sign-in
 * would be lost with the next request, so the shopper is asked to allow them. Fails when the
 * shopper doesn't.
 */
export async function requireCookies(): Promise<void> {
  if (isMainWindow() || keepsCookies()) return
  // After an earlier approval the browser grants access to cookies without a question. Then the
  // backend is asked whether it gets its cookies: a sign-in needs only these.
  await requestCookies().catch(() => {})
  if (await seesCookies()) return
  const isAllowed = await openPopup<boolean>({
    title: 'To keep you signed in',
    message: answer => <CookieWarning onApproval={() => answer(true)} />,
  })
  if (!isAllowed) throw new Error('You are not signed in, because your browser keeps no cookies.')
}

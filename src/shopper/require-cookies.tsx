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
  // After an earlier approval the browser grants access here without a question. What counts is
  // whether the backend gets its cookies: it may also do so while ours are blocked, or not although
  // ours are kept.
  await requestCookies().catch(() => {})
  if (await seesCookies()) return
  const isAllowed = await openPopup<boolean>({
    title: 'To keep you signed in',
    message: answer => <CookieWarning onApproval={() => answer(true)} />,
  })
  if (!isAllowed) throw new Error('You are not signed in, because your browser keeps no cookies.')
}

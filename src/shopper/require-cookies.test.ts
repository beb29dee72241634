// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import * as approval from '../bridge/page/cookie-approval'
import * as mainWindow from '../bridge/page/main-window'
import * as cookies from '../bridge/page/own-cookies'
import { requireCookies } from './require-cookies'

test('the shopper is not asked to allow cookies if the backend receives its cookies', async () => {
  // This and the next false get requireCookies past its early return. The rejected request is
  // swallowed there, so areCookiesSent alone decides.
  vi.spyOn(mainWindow, 'isMainWindow').mockReturnValue(false)
  vi.spyOn(cookies, 'canStoreCookies').mockReturnValue(false)
  vi.spyOn(cookies, 'requestCookieAccess').mockRejectedValue(new Error('Never met.'))
  vi.spyOn(approval, 'areCookiesSent').mockResolvedValue(true)
  await requireCookies()
  // An empty page means that no popup with the cookie warning was opened.
  expect(document.body.textContent).toBe('')
})

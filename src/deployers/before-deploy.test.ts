// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { register } from '../bridge/remote-function'
import { Checkout } from './checkout'
import { Containers } from './containers'
import { CorporateOrders } from './corporate-orders'
import { ProductOffers } from './product-offers'

// The last value of each row tells whether constructing the page also asks the backend about
// cookies, as `Containers` does with `warnIfCookiesAreBlocked`.
test.each([
  ['app://checkout.12', Checkout, false],
  ['app://containers.12', Containers, true],
  ['app://corporateOrders.12', CorporateOrders, true],
  ['app://productOffers.finch', ProductOffers, true],
])('%s tells the backend its name before `deploy`', async (name, Page, checksCookies) => {
  const receiveName = vi.fn()
  const checkCookies = vi.fn(async () => ({ has_cookies: true }))
  // Both handlers have to be there before the page is constructed, because the constructor itself
  // starts these calls.
  register('SDK_setClientOrigin', receiveName)
  register('SDK_cookieCheck', checkCookies)
  new Page(document.createElement('div'), {
    merchantId: '12',
    webId: 'finch',
    containerId: 'shelf',
  })
  dispatchEvent(new Event('PM_pellmoraWidgetReady'))
  await vi.waitFor(() => expect(receiveName).toHaveBeenCalledWith(name))
  await vi.waitFor(() => expect(checkCookies).toHaveBeenCalledTimes(checksCookies ? 1 : 0))
})

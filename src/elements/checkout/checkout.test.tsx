// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { register } from '../../bridge/remote-function'
import { mount } from '../../view/redraw'
import { delayRequestsUntilSiteKey } from '../services/wait-for-site-key'
import { Checkout } from './checkout'

// The page text has to show at once, while the request for the links waits for the site key.
test('the terms have their links, even if the checkout shows before the page has started our SDK', async () => {
  delayRequestsUntilSiteKey()
  mount(() => <Checkout merchantId="7" context="event" contextId="tasting" />, document.body)
  expect(document.body.textContent).toContain('terms and conditions')
  // A call that was sent too early would get lost within this time.
  await new Promise(done => setTimeout(done, 20))

  // This promise never settles, so the checkout's backend requests stay open and the link can come
  // only from the policies below.
  register('SDK_doJSON', () => new Promise<never>(() => {}))
  register('SDK_getMerchantPolicies', () => ({
    termsAndConditions: 'https://store.example/terms',
    privacyPolicy: null,
    returnAndRefundPolicy: null,
  }))
  // The key is set before the event, because `dispatchEvent` runs its listeners at once and they
  // may read it.
  pellmoraWidget.initParams = { api_key: 'site' }
  dispatchEvent(new Event('PM_pellmoraWidgetReady'))
  await vi.waitFor(() =>
    expect(document.querySelector('a')?.href).toBe('https://store.example/terms'),
  )
})

// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { call } from '../bridge/remote-function'
import { BaseWidget } from './base-widget'
import { StoreFrontWidget } from './store-front-widget'

const STORE = '64b0c7d1e2f3a4b5c6d7e801'

// On a busy machine, the frame would load a URL after the test's page has closed.
vi.spyOn(BaseWidget.prototype, 'updateUrl').mockImplementation(() => {})

test('a step back to a list restores the scroll position, even if the browser has saved another one', async () => {
  history.pushState(null, '', '/?category=wine')
  document.body.innerHTML = '<div id="shop"></div>'
  const { iframe } = new StoreFrontWidget('shop', { merchant_id: STORE })
  const page = document.documentElement
  const shopTop = () => new DOMRect(0, 600 - page.scrollTop)
  vi.spyOn(iframe!.frame!, 'getBoundingClientRect').mockImplementation(shopTop)
  vi.spyOn(page, 'scrollHeight', 'get').mockReturnValue(9000)
  page.scrollTo = (options?: unknown) => scroll(Object(options).top)
  const scroll = (top: number) => {
    page.scrollTop = top
    document.dispatchEvent(new Event('scroll'))
  }
  scroll(4000)
  // When a product opens, the shop first scrolls to its top, at 600. Only then a history entry is added, so
  // the browser saves 600 as the position of the list, and not 4000.
  scroll(600)
  const hash = `#/widget/${STORE}/product/port`
  const state = { product_id: 'port' }
  const report = { locationObj: { hash } as Location, stateName: 'widget.product', state }
  await call('StoreFront_widgetLocationChanged', report, true)
  scroll(550)
  addEventListener('popstate', () => scroll(600), { once: true })
  history.back()
  await vi.waitFor(() => expect(page.scrollTop).toBe(4000))
})

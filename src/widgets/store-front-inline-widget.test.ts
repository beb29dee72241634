// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { register } from '../bridge/remote-function'
import { StoreFrontInlineWidget } from './store-front-inline-widget'

const SHOP_MARKUP =
  '<div id="pellmora-store-front" data-scripts="shop.js" data-sheets="shop.css"></div>'
register('retrieveSourceContent', async () => SHOP_MARKUP as never)
vi.mock('../bridge/page/load-title-font', () => ({ loadTitleFont() {} }))

// The second build replaces the section while the first widget still awaits its mark-up and code.
// By then lastWidget is the second widget, so the check that load passes to showInlineShop tells
// the first one that it is outdated.
test('a merchant’s page that is rebuilt while the shop loads gets the shop once', async () => {
  pellmoraWidget.hostName = location.origin
  pellmoraWidget.initParams = {} as never
  const build = () => {
    document.body.innerHTML = '<section id="shop"></section>'
    new StoreFrontInlineWidget('shop', { merchant_id: '64b0c7d1e2f3a4b5c6d7e801' })
  }
  build()
  build()
  const scripts = () => document.head.querySelectorAll('[src$="shop.js"]')
  await vi.waitFor(() => expect(scripts()).toHaveLength(1))
  const start = vi.fn()
  pellmoraWidget.pageLoaded = start
  // By default jsdom fetches no scripts or style sheets, so their load events are sent by hand,
  // once pageLoaded is the spy.
  for (const resource of document.head.children) resource.dispatchEvent(new Event('load'))
  await vi.waitFor(() => expect(start).toHaveBeenCalled())
  // Comparing the whole list of calls also rules out a second start.
  expect(start.mock.calls).toEqual([[document.getElementById('pellmora-store-front')]])
})

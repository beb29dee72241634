// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { expect, test } from 'vitest'
import { call } from '../bridge/remote-function'
import { StoreFrontWidget } from './store-front-widget'

const STORE = '64b0c7d1e2f3a4b5c6d7e801'

test('two steps back at once leave two steps forward', async () => {
  document.body.innerHTML = '<div id="shop"></div>'
  new StoreFrontWidget('shop', { merchant_id: STORE })
  /** What the shop's page says once it shows a product. */
  const show = (product_id: string) => {
    const locationObj = { hash: `#/widget/${STORE}/product/${product_id}` } as Location
    const place = { locationObj, stateName: 'widget.product', state: { product_id } }
    return call('StoreFront_widgetLocationChanged', place, true)
  }
  for (const product of ['rioja', 'port', 'sherry']) await show(product)
  // Steps back leave this count as it is, so a difference later means that entries were added or
  // cut off.
  const entries = history.length
  const goBack = () => {
    history.back()
    // The browser takes the step after `back()` has returned, so this listener is still in time.
    return new Promise(done => addEventListener('popstate', done, { once: true }))
  }
  await goBack()
  await goBack()
  // A slow phone shows them only now.
  await show('port')
  // Both late reports must add no entry, since a new one would cut off the way forward.
  await show('rioja')
  expect(location.search).toBe('?product-id=rioja')
  expect(history.length).toBe(entries)

  // A real move from "rioja" drops "port" and the old "sherry" and adds one entry: two fewer, one
  // more.
  await show('sherry')
  expect(location.search).toBe('?product-id=sherry')
  expect(history.length).toBe(entries - 1)
})

// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { NEWPORT_ID } from '../../stand-ins/backend/shop/stores'
import { mount } from '../view/redraw'
import { ProductPage } from './product-page'
import { StoreFrontWidgetController } from './store-front-widget-controller'

// Null in place of a name or description must neither stop the page from rendering nor make the
// load fail.
test('a product without name and description is shown', async () => {
  const merchants = [{ merchant_id: NEWPORT_ID, product_options: [{ option_id: '1', price: 12 }] }]
  const products = [{ id: '1', name: null, description: null, merchants }]
  // Each request gets this same answer, whatever it asks for.
  vi.stubGlobal('fetch', async () => Response.json({ result: 0, data: { products } }))
  const controller = new StoreFrontWidgetController('StoreFront')
  const unmount = mount(
    () => <ProductPage controller={controller} merchant_id={NEWPORT_ID} product_id="1" />,
    document.body,
  )
  const getHeartLabel = () =>
    document.querySelector('.marks-right [role=img]')?.getAttribute('aria-label')
  // The heart shows only after the product has loaded and rendered, so the check has to poll.
  await expect.poll(getHeartLabel).toBe('Add this to your favorites')
  // An error after the product was set, such as one from reading its name, would show as an alert
  // above it.
  expect(document.querySelector('[role=alert]')).toBeNull()
  unmount()
})

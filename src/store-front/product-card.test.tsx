// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { call } from '../bridge/remote-function'
import { mount } from '../view/redraw'
import { loadProductOfStore } from './load-product'
import { ProductCardWidgetController } from './product-card-widget-controller'

// Two products are opened in turn and the second is answered first. The late answer for the first
// must not rename the store in the header.
test('the card names the store of the product that was opened last', async () => {
  const backend = await startTestBackend()
  const answers = backend.faults.holdAnswers('merchants.search')
  const controller = new ProductCardWidgetController('ProductCard')
  const unmount = mount(() => controller.view(), document.body)
  await controller.router.go('widget.product', {
    merchant_id: NEWPORT_ID,
    product_id: 'vellorotta-barbera',
  })
  // Waiting here fixes the order of the requests, so that number 2 below is surely the Providence
  // product.
  await answers.waitForRequests(1)
  await controller.router.go('widget.product', {
    merchant_id: PROVIDENCE_ID,
    product_id: 'vellorotta-barolo',
  })
  await answers.waitForRequests(2)
  answers.answerRequest(2)
  await vi.waitFor(() => expect(controller.merchantName).toBe('Tarrow & Finch Providence'))
  // Now the first request gets its answer, after the card has moved on.
  answers.releaseAll()
  // Waits for a load of the first product, so that a wrong rename would have had time to happen
  // before the check.
  await loadProductOfStore(NEWPORT_ID, 'vellorotta-barbera')
  expect(controller.merchantName).toBe('Tarrow & Finch Providence')
  unmount()
  await backend.close()
})

// The controller is started but never mounted: the action must work as soon as start has
// registered it.
test('a custom element can show a message on the product’s card', async () => {
  new ProductCardWidgetController('ProductCard').start()
  const params = { type: 'Error', message: 'Sign in to keep favorites.' }
  await call('ProductCard_performAction', { action: 'showMessage', params }, true)
  await vi.waitFor(() => expect(document.body.textContent).toContain(params.message))
})

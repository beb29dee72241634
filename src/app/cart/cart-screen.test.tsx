// @vitest-environment jsdom
import { expect, onTestFinished, test } from 'vitest'
import { Cart } from '../../models/cart'
import { announceChange } from '../../tools/changes'
import { mount } from '../../view/redraw'
import { CartScreen } from './cart-screen'

test('a cart that is still loading is not shown as empty', async () => {
  // The cart is empty during the whole test. Only `pendingLoad` changes, so it alone decides
  // between placeholder and message.
  const cartService = { pendingLoad: Promise.resolve() as Promise<void> | undefined }
  const flow = { sdkCart: new Cart('delivery'), cartService: cartService, page: {} } as never
  onTestFinished(mount(() => <CartScreen flow={flow} />, document.body))
  expect(document.body.textContent).not.toContain('Empty')
  // Setting the field draws nothing by itself. The announcement leads to the new drawing, and the
  // poll waits for that.
  cartService.pendingLoad = undefined
  announceChange()
  await expect.poll(() => document.body.textContent).toContain('Empty')
})

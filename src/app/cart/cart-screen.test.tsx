// @vitest-environment jsdom
import { expect, onTestFinished, test } from 'vitest'
import { Cart } from '../../models/cart'
import { announceChange } from '../../tools/changes'
import { mount } from '../../view/refresh'
import { CartScreen } from './cart-screen'

test('a cart that is still loading is not shown as empty', async () => {
  const owner = { loading: Promise.resolve() as Promise<void> | undefined }
  const shell = { sdkCart: new Cart('delivery'), owner, host: {} } as never
  onTestFinished(mount(() => <CartScreen shell={shell} />, document.body))
  expect(document.body.textContent).not.toContain('Empty')
  owner.loading = undefined
  announceChange()
  await expect.poll(() => document.body.textContent).toContain('Empty')
})

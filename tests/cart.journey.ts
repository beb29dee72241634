import { expect } from 'vitest'
import type { CartContent } from '../src/bridge/cart-calls'
import type { CartStore } from '../src/models/cart-store'
import { journey } from './journey'

journey('a merchant’s page and two frames in it show the same cart', async ({ world, page }) => {
  await page.goto(`${world.site.origin}/cart.html`)
  const frame = page.frameLocator('#wine_shelf_frame')
  const cart = page.frameLocator('#pellmora-cart-iframe')
  const more = (name: string) => `button[aria-label^="One ${name}"][aria-label$="more"]`
  const everywhere = async (status: string, refusals: string[]) => {
    for (const view of [page.locator('#shelf'), frame.locator('body')]) {
      await expect.poll(() => view.locator('[role=status]').textContent()).toBe(status)
      await expect.poll(() => view.locator('.refusal').allTextContents()).toEqual(refusals)
    }
  }

  // A double tap adds two bottles, in the page and in a frame.
  await page.locator(more('Cascina')).dblclick()
  await everywhere('2 bottles in the cart, $37.98', [])
  await frame.locator(more('Hoshinatsu')).dblclick()
  await everywhere('4 bottles in the cart, $187.96', [])
  await cart.getByRole('button', { name: /^Increase .*Cascina/ }).click()
  await everywhere('5 bottles in the cart, $206.95', [])

  const tooMany = 'Sorry! We only have 2 of Hoshinatsu Blended Whisky available in stock'
  await frame.locator(more('Hoshinatsu')).click()
  await everywhere('5 bottles in the cart, $206.95', [tooMany])
  await frame.locator(more('Thistlewick')).click()
  const otherStore = 'The cart can only hold items from one merchant'
  await everywhere('5 bottles in the cart, $206.95', [otherStore])

  // A `CartStore` that is created late receives the current cart.
  await page.addScriptTag({ url: `${world.widgets.origin}/scripts/pellmora-widget-header.js` })
  const seen = await page.evaluate(() => {
    const { Orvix } = globalThis as unknown as { Orvix: { CartStore: typeof CartStore } }
    return new Promise<CartContent>(resolve => new Orvix.CartStore().onCartChange(resolve))
  })
  expect(seen.products?.map(({ quantity }) => quantity)).toEqual([3, 2])
})

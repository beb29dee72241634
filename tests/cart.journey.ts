/*
 * Checks that one cart is shared by the merchant's page, a product frame in it and our cart frame.
 * Bottles are added or refused in one place, and after each step both product lists must show the
 * same status and refusals. At the end a `CartStore` created late must still learn the content.
 */
import { expect } from 'vitest'
import type { CartContent } from '../src/bridge/cart-calls'
import type { CartStore } from '../src/models/cart-store'
import { journey } from './journey'

journey('a merchant’s page and two frames in it show the same cart', async ({ servers, page }) => {
  await page.goto(`${servers.site.origin}/cart.html`)
  const frame = page.frameLocator('#wine_shelf_frame')
  const cart = page.frameLocator('#pellmora-cart-iframe')
  const addButton = (name: string) => `button[aria-label^="One ${name}"][aria-label$="more"]`
  // The lists hear of a change at different times, so each text is polled until it matches.
  const expectInBothLists = async (status: string, refusals: string[]) => {
    for (const view of [page.locator('#shelf'), frame.locator('body')]) {
      await expect.poll(() => view.locator('[role=status]').textContent()).toBe(status)
      await expect.poll(() => view.locator('.refusal').allTextContents()).toEqual(refusals)
    }
  }

  // A double tap adds two bottles, in the page and in a frame.
  await page.locator(addButton('Cascina')).dblclick()
  await expectInBothLists('2 bottles in the cart, $37.98', [])
  await frame.locator(addButton('Hoshinatsu')).dblclick()
  await expectInBothLists('4 bottles in the cart, $187.96', [])
  // This third Cascina adds $18.99, half of the first $37.98: $187.96 becomes $206.95.
  await cart.getByRole('button', { name: /^Increase .*Cascina/ }).click()
  await expectInBothLists('5 bottles in the cart, $206.95', [])

  const tooMany = 'Sorry! We only have 2 of Hoshinatsu Blended Whisky available in stock'
  // A third Hoshinatsu exceeds the stock of 2, so the count and the total must stay as they were.
  await frame.locator(addButton('Hoshinatsu')).click()
  await expectInBothLists('5 bottles in the cart, $206.95', [tooMany])
  // The list then holds only the new refusal: it replaces the previous one.
  await frame.locator(addButton('Thistlewick')).click()
  const otherStore = 'The cart can only hold items from one merchant'
  await expectInBothLists('5 bottles in the cart, $206.95', [otherStore])

  // A new `CartStore` receives the current cart, even if all changes were made before.
  await page.addScriptTag({ url: `${servers.widgets.origin}/scripts/pellmora-widget-header.js` })
  const content = await page.evaluate(() => {
    const { Orvix } = globalThis as unknown as { Orvix: { CartStore: typeof CartStore } }
    // The promise resolves with the first cart reported. Nothing changes the cart any more, so
    // without an initial report the test would time out.
    return new Promise<CartContent>(resolve => new Orvix.CartStore().onCartChange(resolve))
  })
  expect(content.products?.map(({ quantity }) => quantity)).toEqual([3, 2])
})

import { expect } from 'vitest'
import type { CartContent } from '../src/bridge/cart-calls'
import type { CartStore } from '../src/models/cart-store'
import { journey } from './journey'

journey('one cart in three windows becomes the order that was shown', async ({ world, page }) => {
  await page.goto(`${world.site.origin}/cart.html`)
  const frame = page.frameLocator('#wine_shelf_frame')
  const cart = page.frameLocator('#one_cart_frame')
  const more = (name: string) => `button[aria-label^="One ${name}"][aria-label$="more"]`
  const everywhere = async (status: string, refusals: string[]) => {
    for (const view of [page.locator('#shelf'), frame.locator('body')]) {
      await expect.poll(() => view.locator('[role=status]').textContent()).toBe(status)
    }
    for (const view of [page.locator('#shelf'), frame.locator('body'), cart.locator('body')]) {
      await expect.poll(() => view.locator('.refusal').allTextContents()).toEqual(refusals)
    }
  }

  // A double tap is two bottles, from wherever it comes.
  await page.locator(more('Cascina')).dblclick()
  await everywhere('2 bottles in the cart, $37.98', [])
  await frame.locator(more('Hoshinatsu')).dblclick()
  await everywhere('4 bottles in the cart, $187.96', [])
  await cart.locator(more('Cascina')).click()
  await everywhere('5 bottles in the cart, $206.95', [])

  const tooMany = 'Sorry! We only have 2 of Hoshinatsu Blended Whisky available in stock'
  await frame.locator(more('Hoshinatsu')).click()
  await everywhere('5 bottles in the cart, $206.95', [tooMany])
  await frame.locator(more('Thistlewick')).click()
  const otherStore = 'The cart can only hold items from one merchant'
  await everywhere('5 bottles in the cart, $206.95', [otherStore])

  // A view that comes late to the merchant's page finds the cart as it is.
  await page.addScriptTag({ url: `${world.widgets.origin}/scripts/pellmora-widget-header.js` })
  const seen = await page.evaluate(() => {
    const { Orvix } = globalThis as unknown as { Orvix: { CartStore: typeof CartStore } }
    return new Promise<CartContent>(resolve => new Orvix.CartStore().onCartChange(resolve))
  })
  expect(seen.products?.map(({ quantity }) => quantity)).toEqual([3, 2])

  await cart.getByText('Sign up as June Marlowe').click()
  await cart.getByLabel('Delivery').click()
  const when = cart.getByLabel('When')
  await expect.poll(() => when.inputValue()).toBe('Now')
  await when.selectOption({ index: 3 })
  const start = await when.inputValue()
  const order = cart.getByText('Place the order')
  await order.click({ trial: true })
  const total = await cart.locator('[data-figure=total_amount] dd').textContent()
  const customer = await cart.locator('#customer').textContent()
  await order.click()
  await expect.poll(() => cart.locator('.history').innerText()).toContain('scheduled delivery')
  await everywhere('0 bottles in the cart, $0.00', [])

  const [june] = world.backend.shop.customers
  expect(`${june?.name}, ${june?.phone}`).toBe(customer)
  const orders = [...june!.orders.values()].flat()
  const lines = orders.flatMap(order => order.single_product_orders ?? [])
  expect(lines.map(({ product, quantity, price }) => [quantity, product.name, price])).toEqual([
    [3, "Cascina Vellorotta Barbera d'Alba", 18.99],
    [2, 'Hoshinatsu Blended Whisky', 74.99],
  ])
  const placed = world.backend.requests.filter(({ operation }) => operation === 'placeOrder')
  expect(placed).toHaveLength(1)
  expect(placed[0]?.parameters.order).toMatchObject({ delivery_window: { start } })
  expect(placed[0]?.parameters.customer).toMatchObject({ phone_number: june?.phone })
  expect(placed[0]?.answer?.data).toMatchObject({
    order: { total_amount: Number(total?.slice(1)) },
  })
})

journey(
  'an order whose answer a reload has cut off is found by the next page',
  async ({ world, page }) => {
    await page.goto(`${world.site.origin}/cart.html`)
    const cart = page.frameLocator('#one_cart_frame')
    await page.locator('#shelf button[aria-label^="One Cascina"][aria-label$="more"]').click()
    await cart.getByText('Sign up as June Marlowe').click()
    const answer = world.backend.faults.hold('placeOrder')
    await cart.getByText('Place the order').click()
    await answer.arrived()

    await page.reload()
    await expect.poll(() => cart.locator('.history').innerText()).toContain('1 × Cascina')
    await cart.getByText('Nothing yet').waitFor()
    const [june] = world.backend.shop.customers
    expect([...june!.orders.values()].flat()).toHaveLength(1)
  },
)

/*
 * Uses a plain page of controls to sign up, search, fill a cart and order, and then compares the
 * page with the backend's recorded answer. A second journey makes the backend refuse the sign-up.
 */
import { expect } from 'vitest'
import { journey } from './journey'

journey(
  'a shopper signs up, fills a cart and finds the order in the history',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/orders.html`)
    await page.getByRole('button', { name: 'Sign up and in' }).click()
    await page.getByText('Signed in as').waitFor()

    await page.getByRole('button', { name: 'Search' }).click()
    await page.getByRole('button', { name: 'Next page' }).click()
    const wines = page.locator('.wines li')
    // `nth` counts from 0, so this waits for a twelfth wine.
    await wines.nth(11).waitFor()

    const bought = wines.first()
    // The name is the text before the price: "Barolo$20.00" gives "Barolo".
    const name = (await bought.textContent())?.split('$')[0] ?? ''
    const add = bought.getByRole('button', { name: 'Add' })
    await add.click()
    // Waits for the first bottle before adding the second.
    await page.getByText('1 in the cart').waitFor()
    await add.click()
    await page.getByText('2 in the cart').waitFor()

    await page.getByRole('button', { name: 'Totals' }).click()
    const total = await page.locator('[data-figure=total_amount]').textContent()
    await page.getByRole('button', { name: 'Place the order' }).click()
    expect(await page.locator('.past').textContent()).toContain(`2 × ${name}`)

    const orderRequest = servers.backend.requests.find(
      request => request.operation === 'placeOrder',
    )
    const placedOrder = (orderRequest!.answer!.data as { order: { total_amount: number } }).order
    // The backend's number gets two decimals, so 41.5 becomes "$41.50", like the text on the page.
    expect(`$${placedOrder.total_amount.toFixed(2)}`).toBe(total)
  },
)

journey('a refused request shows the backend’s reason', async ({ page, servers }) => {
  // Must be set before the tap that sends the request.
  servers.backend.faults.refuse('signUp', {
    result: 4,
    description: 'We are closed for stocktaking.',
  })
  await page.goto(`${servers.site.origin}/orders.html`)
  await page.getByRole('button', { name: 'Sign up and in' }).click()
  await page.getByRole('alert').getByText('We are closed for stocktaking.').waitFor()
})

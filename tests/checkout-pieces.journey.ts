/*
 * Tests the checkout page by itself, without a merchant's page around it. The `checkout` fixture
 * opens it and waits for the total, so each test starts with a page that is ready. One test goes
 * through the card form and the schedule by keyboard, the other makes the card check fail.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { faultCookie } from '../stand-ins/outside-faults'
import { focused, tabTo } from './by-keyboard'
import { journey } from './journey'

const test = journey.extend<{ checkout: Page }>({
  checkout: async ({ page, world }, use) => {
    await page.goto(`${world.widgets.origin}/checkout/`)
    await page.locator('.payment-total').waitFor()
    await use(page)
  },
})

test('by keyboard: a card is refused at its field, then taken, and a time is chosen', async ({
  checkout,
  world,
}) => {
  const { keyboard } = checkout
  const row = (title: string) => checkout.locator('.customer-info-open', { hasText: title })
  await tabTo(checkout, 'Place Order')
  await keyboard.press('Enter')
  await checkout.getByText('Required:').waitFor()
  // The refused order leaves the focus where one step back leads to "Payment", the row to fill in.
  await keyboard.press('Shift+Tab')
  expect(await focused(checkout)).toBe('Payment')
  await keyboard.press('Enter')
  await keyboard.press('Enter')
  await tabTo(checkout, 'Card Number')
  // Enter after each text leads to the next field. The last one, 029, is too short for a postal
  // code; 03 is added at its end below, which makes 02903.
  for (const text of ['4242424242424242', '1241', '123', '029']) {
    await keyboard.type(text)
    await keyboard.press('Enter')
  }
  await checkout.getByText('Postal code is invalid').waitFor()
  await expect.poll(() => focused(checkout)).toBe('Zip Code')
  await keyboard.press('End')
  await keyboard.type('03')
  await keyboard.press('Enter')
  await expect.poll(() => row('Payment').textContent()).toContain('Visa ****4242 12/41')
  await expect.poll(() => focused(checkout)).toContain('Payment')
  // The full card number must not reach our backend in any request.
  expect(JSON.stringify(world.backend.requests)).not.toContain('4242424242424242')

  await tabTo(checkout, 'Place Order')
  await row('Schedule').press('Enter')
  await tabTo(checkout, 'Tomorrow')
  // The end of the option's name holds the time, which the row must show after the choice.
  const time = (await focused(checkout)).slice(-12)
  await keyboard.press('Enter')
  await expect.poll(() => row('Schedule').textContent()).toContain(time.trim())
  await checkout.getByRole('dialog').waitFor({ state: 'detached' })
})

test('a card that nobody can check stays typed, and the form says why', async ({
  checkout,
  context,
}) => {
  // The cookie is set only after the page has loaded, so it affects the card check and not the
  // start.
  await context.addCookies([faultCookie({ cards: 'refused' })])
  await checkout.getByText('Add Card').click()
  const fields = { 'Card Number': '378282246310005', Exp: '12/41', CVV: '1234', Zip: '02903' }
  for (const [name, text] of Object.entries(fields)) await checkout.getByLabel(name).fill(text)
  await checkout.getByRole('button', { name: 'Save Credit Card' }).click()
  await checkout.getByRole('alert').getByText('Authorization is invalid').waitFor()
  // The number keeps its digits and is shown in groups of 4, 6 and 5.
  expect(await checkout.getByLabel('Card Number').inputValue()).toBe('3782 822463 10005')
})

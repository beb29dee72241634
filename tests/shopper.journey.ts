import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './journey'

const test = journey.extend<{ shopper: Page }>({
  shopper: async ({ page, world }, use) => {
    await page.goto(`${world.widgets.origin}/shopper/`)
    await page.getByRole('button', { name: 'Continue with Phone' }).waitFor()
    await use(page)
  },
})

/** Tabs to what is called like this, as far as it can be reached. */
async function tabTo(page: Page, name: string) {
  const target = page.getByRole('button', { name, exact: true })
  const hasFocus = () => target.evaluate(button => button === document.activeElement)
  for (let stops = 0; stops < 40 && !(await hasFocus()); stops++) await page.keyboard.press('Tab')
  expect(await hasFocus()).toBe(true)
}

/** As when what she has just used is gone: the next Tab would begin at the page's top. */
const hasLostFocus = (page: Page) => page.evaluate(() => document.activeElement === document.body)

async function press(page: Page, name: string) {
  await tabTo(page, name)
  await page.keyboard.press('Enter')
}

/** Types into the field that has the focus by itself, and goes on. */
async function answer(page: Page, field: string, text: string) {
  await expect
    .poll(() => page.evaluate(() => (document.activeElement as HTMLInputElement).placeholder))
    .toBe(field)
  await page.keyboard.type(text)
  await page.keyboard.press('Enter')
}

test('a newcomer signs up and adds an address without touching the mouse', async ({ shopper }) => {
  await press(shopper, 'Continue with Phone')
  await answer(shopper, 'Phone Number', '401 555 0164')
  await shopper.getByText('find an account for 401 555 0164').waitFor()
  await shopper.keyboard.press('Tab')
  await answer(shopper, 'Full Name *', 'Mara Okafor')
  await answer(shopper, 'Email *', 'mara@example.com')
  await answer(shopper, 'Verification code', '123456')

  await shopper.getByRole('heading', { name: 'Profile' }).waitFor()
  await expect.poll(() => hasLostFocus(shopper)).toBe(false)
  await press(shopper, 'Addresses 0')
  await tabTo(shopper, 'Use Current Location')
  await shopper.keyboard.press('Tab')
  await shopper.keyboard.type('12 bene')
  await shopper.getByRole('option', { name: '12 Benefit Street, Providence' }).waitFor()
  await shopper.keyboard.press('Enter')
  await shopper.getByPlaceholder('Apt/suite').waitFor()
  await expect.poll(() => hasLostFocus(shopper)).toBe(false)
  await press(shopper, 'Save Address')
  await shopper.getByRole('heading', { name: 'Home' }).waitFor()
  await shopper.keyboard.press('Escape')
  await tabTo(shopper, 'Addresses 1')
})

test('what is refused stays as it was typed, with the reason beside it', async ({
  shopper,
  world,
}) => {
  const { faults } = world.backend
  const click = (name: string) => shopper.getByRole('button', { name, exact: true }).click()
  await click("Don't have an account yet? Sign Up")
  await shopper.getByPlaceholder('Full Name *').fill('Mara Okafor')
  await shopper.getByPlaceholder('Email *').fill('mara@example.com')
  await shopper.getByPlaceholder('Password *').fill('barolo-2019')
  await shopper.getByPlaceholder('Password Confirmation *').fill('barolo-2019')
  faults.refuse('signUp', { result: 4, description: 'Newcomers have to wait a minute.' })
  await click('Sign Up')
  await shopper.locator('form').getByText('Newcomers have to wait a minute.').waitFor()
  faults.heal()
  await click('Sign Up')
  await click('Logout')

  await click('Continue with Email')
  await shopper.getByPlaceholder('Email *').fill('mara@example.com')
  await shopper.keyboard.press('Enter')
  await answer(shopper, 'Password *', 'barolo')
  await shopper.locator('form').getByText('Wrong e-mail address or password.').waitFor()
  await answer(shopper, 'Password *', '-2019')

  faults.refuse('updateCustomer', { result: 4, description: 'This number is another shopper’s.' })
  await click('missing Phone')
  const popup = shopper.getByRole('alertdialog', { name: 'Edit Phone Number' })
  await popup.getByRole('textbox').fill('4015550164')
  await shopper.keyboard.press('Enter')
  await popup.getByText('This number is another shopper’s.').waitFor()
  faults.heal()
  await shopper.keyboard.press('Enter')
  await shopper.getByText('(401) 555-0164').waitFor()
})

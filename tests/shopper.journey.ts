/*
 * Journeys through the account panel on a merchant's page: signing up by keyboard, being refused
 * and trying again, and saving a card. The `account` fixture opens the page and its panel first,
 * so that a test begins at the first screen. The keyboard helpers send keys to the page as a
 * whole, so they depend on where the focus is, and `fillFieldAndPressEnter` waits for it before it
 * types. Refusals come from the backend's `faults` or from a cookie, and the tests end them before
 * they try again.
 */
import type { FrameLocator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { faultCookie } from '../stand-ins/simulated-faults'
import { getFocusedName, tabTo } from './by-keyboard'
import { journey } from './journey'

/**
 * The fixture runs only for a test that names `account` among its parameters.
 */
const test = journey.extend<{ account: FrameLocator }>({
  account: async ({ page, servers }, use) => {
    await page.goto(`${servers.site.origin}/account.html`)
    const account = page.frameLocator('#account iframe')
    const start = account.getByRole('button', { name: 'Continue with Phone' })
    // The panel is still closed here, so this waits until the button exists, not until it is
    // visible.
    await start.waitFor({ state: 'attached' })
    await page.getByRole('button', { name: 'My account' }).click()
    // A trial click waits until the button is visible, still and uncovered, but doesn't press it.
    // The test then starts with an open panel on its first screen.
    await start.click({ trial: true })
    await use(account)
  },
})

async function pressByKeyboard(page: Page, name: string) {
  await tabTo(page, name)
  await page.keyboard.press('Enter')
}

/** Types into a field that must have the focus already, and presses Enter. */
async function fillFieldAndPressEnter(page: Page, field: string, text: string) {
  // The focus can move some time after the last Enter. Keys that are sent too early would land in
  // the field before.
  await expect.poll(() => getFocusedName(page)).toBe(field)
  await page.keyboard.type(text)
  await page.keyboard.press('Enter')
}

test('a new shopper signs up and adds an address by keyboard alone', async ({ page, account }) => {
  /** Whether the focused element was removed. The next Tab would then start at the top of the page. */
  const hasLostFocus = () =>
    account.locator('body').evaluate(body => document.activeElement === body)
  await pressByKeyboard(page, 'Continue with Phone')
  await fillFieldAndPressEnter(page, 'Phone Number', '401 555 0164')
  await account.getByText('find an account for 401 555 0164').waitFor()
  await page.keyboard.press('Tab')
  await fillFieldAndPressEnter(page, 'Full Name *', 'Mara Okafor')
  await fillFieldAndPressEnter(page, 'Email *', 'mara@example.com')
  await fillFieldAndPressEnter(page, 'Verification code', '123456')

  await account.getByRole('heading', { name: 'Profile' }).waitFor()
  await expect.poll(hasLostFocus).toBe(false)
  await pressByKeyboard(page, 'Addresses')
  await tabTo(page, 'Use Current Location')
  await page.keyboard.press('Tab')
  await page.keyboard.type('12 bene')
  await account.getByRole('option', { name: '12 Benefit Street, Providence' }).waitFor()
  // Enter takes the suggestion, so the option has to be in the list by now.
  await page.keyboard.press('Enter')
  await account.getByPlaceholder('Apt/suite').waitFor()
  await expect.poll(hasLostFocus).toBe(false)
  await pressByKeyboard(page, 'Save Address')
  await account.getByRole('heading', { name: 'Home' }).waitFor()
  await page.keyboard.press('Escape')
  await tabTo(page, 'Addresses')
})

test('after a refusal the typed text stays, with the reason beside it', async ({
  page,
  account,
  servers,
}) => {
  const { faults } = servers.backend
  // Without `exact`, "Sign Up" would also match "Don't have an account yet? Sign Up".
  const click = (name: string) => account.getByRole('button', { name, exact: true }).click()
  await click("Don't have an account yet? Sign Up")
  await account.getByPlaceholder('Full Name *').fill('Mara Okafor')
  await account.getByPlaceholder('Email *').fill('mara@example.com')
  await account.getByPlaceholder('Password *').fill('barolo-2019')
  await account.getByPlaceholder('Password Confirmation *').fill('barolo-2019')
  faults.refuse('signUp', { result: 4, description: 'Newcomers have to wait a minute.' })
  await click('Sign Up')
  await account.locator('form').getByText('Newcomers have to wait a minute.').waitFor()
  faults.heal()
  // No field is filled again, so this attempt depends on the text that the form kept.
  await click('Sign Up')
  await click('Logout')

  await click('Continue with Email')
  await account.getByPlaceholder('Email *').fill('mara@example.com')
  await page.keyboard.press('Enter')
  await fillFieldAndPressEnter(page, 'Password *', 'barolo')
  await account.locator('form').getByText('Wrong e-mail address or password.').waitFor()
  // The field still holds "barolo", so these keys complete it to "barolo-2019". In an emptied
  // field they would make a wrong password.
  await fillFieldAndPressEnter(page, 'Password *', '-2019')

  faults.refuse('updateCustomer', { result: 4, description: 'This number is another shopper’s.' })
  await click('missing Phone')
  const popup = account.getByRole('alertdialog', { name: 'Edit Phone Number' })
  await popup.getByRole('textbox').fill('4015550164')
  await page.keyboard.press('Enter')
  await popup.getByText('This number is another shopper’s.').waitFor()
  faults.heal()
  await page.keyboard.press('Enter')
  await account.getByText('(401) 555-0164').waitFor()
})

test('a card form shows errors and keeps its text until the card is saved', async ({
  page,
  account,
  context,
  servers,
}) => {
  // This empties the backend's own array in place, so June starts without a saved card.
  addShopperJune(servers.backend).cards.length = 0
  await pressByKeyboard(page, 'Continue with Email')
  await fillFieldAndPressEnter(page, 'Email *', JUNES_EMAIL)
  await fillFieldAndPressEnter(page, 'Password *', SHOPPER_JUNE.password)
  await pressByKeyboard(page, 'Credit Cards')
  await tabTo(page, 'Card Number')
  for (const text of ['4242424242424242', '1241', '123', '029']) {
    await page.keyboard.type(text)
    await page.keyboard.press('Enter')
  }
  await account.getByText('Postal code is invalid').waitFor()
  await expect.poll(() => getFocusedName(page)).toBe('Zip Code')

  await context.addCookies([faultCookie({ cards: 'refused' })])
  // The cursor goes behind the "029" that was kept, and "03" makes it "02903".
  await page.keyboard.press('End')
  await page.keyboard.type('03')
  await page.keyboard.press('Enter')
  await account.getByRole('alert').getByText('Authorization is invalid').waitFor()
  // `faultCookie({})` only supplies the name, so that the other cookies stay.
  await context.clearCookies({ name: faultCookie({}).name })
  await pressByKeyboard(page, 'Save Credit Card')
  await account.getByText('**** 4242').waitFor()
  // The whole log is searched as one text, so the number would be found in whichever part of a
  // request it was sent.
  expect(JSON.stringify(servers.backend.requests)).not.toContain('4242424242424242')
})

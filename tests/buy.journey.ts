/*
 * Drives a real browser through three purchases in the checkout element of the merchant's pages:
 * tickets by card, a gift card by keyboard, and a club membership. Each journey first adds June to
 * the test backend, opens a page, signs in through the account frame and then makes its choices
 * until "THANK YOU!" shows. The object from `addShopperJune` collects what the backend has stored,
 * so the last expectations check the orders themselves and not only the screen. The sign-in has to
 * come before the steps that use June's saved cards and addresses.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { getFocusedName, tabTo } from './by-keyboard'
import { journey } from './journey'

/**
 * The dot belongs to the element's name. Without the escape, CSS would read `.checkout` as a
 * class.
 */
const checkoutOf = (page: Page) => page.locator('pm-elements\\.checkout')
/**
 * The name must match exactly, because by default Playwright also accepts a part of a name, in any
 * case.
 */
const button = (page: Page, name: string) =>
  checkoutOf(page).getByRole('button', { name, exact: true })

/**
 * The form is in a frame of its own, but the last Enter goes to the whole page's keyboard: `fill`
 * has left the focus in the password field. Waiting for the greeting keeps later steps from
 * running while the shopper is still a guest.
 */
async function signIn(page: Page) {
  await button(page, 'Login / Sign Up').press('Enter')
  const account = page.frameLocator('#pellmora-customer-profile-iframe')
  await account.getByText('Continue with Email').click()
  await account.getByPlaceholder('Email *').fill(JUNES_EMAIL)
  await account.getByText('Next').click()
  await account.getByPlaceholder('Password *').fill(SHOPPER_JUNE.password)
  await page.keyboard.press('Enter')
  await checkoutOf(page).getByText('Hi, June Marlowe').waitFor()
}

async function pressByKeyboard(page: Page, name: string) {
  await tabTo(page, name)
  await page.keyboard.press('Enter')
}

journey('a shopper whose card is refused pays with another one', async ({ page, servers }) => {
  const june = addShopperJune(servers.backend)
  await page.goto(`${servers.site.origin}/shop/buy.html?event-id=loire-tasting`)
  await signIn(page)
  // Each card field is a separate frame, found by its name: `cvv` is in
  // `braintree-hosted-field-cvv`.
  const typeCard = (field: string, text: string) =>
    page
      .frameLocator(`iframe[name="braintree-hosted-field-${field}"]`)
      .getByRole('textbox')
      .fill(text)
  await checkoutOf(page).getByText('****4242', { exact: true }).click()
  await button(page, 'Add new credit card').click()
  // The CVV is left out at first, so the alert must name it. Only the CVV is typed after that, so
  // the second save also shows that the other three fields kept their text.
  await typeCard('number', '4000 0000 0000 0341')
  await typeCard('postalCode', '02903')
  await typeCard('expirationDate', '12/41')
  await button(page, 'Save Credit Card').click()
  await checkoutOf(page).getByRole('alert').getByText('Please check: CVV').waitFor()
  await typeCard('cvv', '123')
  await button(page, 'Save Credit Card').click()
  // The new card must be the chosen one before "Buy", or the order would go to ****4242 and not be
  // refused.
  await button(page, 'Payment: Credit Card ****0341').waitFor()
  await page.getByLabel('Tickets').selectOption('2')
  await button(page, 'Buy').click()
  await checkoutOf(page).getByText('Your bank did not accept this payment.').waitFor()

  // A click on the chosen card opens the list again, in which the other card can be picked.
  await checkoutOf(page).getByText('****0341', { exact: true }).click()
  await checkoutOf(page).getByText('****4242', { exact: true }).click()
  await button(page, 'Buy').click()
  await checkoutOf(page).getByText('THANK YOU!').waitFor()
  // A new form would look as if nothing had been paid.
  await page.reload()
  await checkoutOf(page).getByText('THANK YOU!').waitFor()
  // `toMatchObject` also compares the lengths of arrays, so this fails if the refused attempt left
  // an order too.
  expect(june.ticketAndGiftCardOrders.map(({ order }) => order.order_items)).toMatchObject([
    [{ number_of_units: 2 }],
  ])
})

journey('a shopper buys a gift card for a friend by keyboard alone', async ({ page, servers }) => {
  const june = addShopperJune(servers.backend)
  await page.setViewportSize({ width: 360, height: 740 })
  await page.goto(`${servers.site.origin}/shop/buy.html?gift-card-id=gift-any`)
  await signIn(page)
  // The focus moves some time after the sign-in, and the keys that follow go to whatever has it.
  // So the test waits for the right element before it presses Tab.
  await expect.poll(() => getFocusedName(page)).toBe('Are you purchasing a gift to someone?')
  await page.keyboard.press('Tab')
  await page.keyboard.press('Space')
  await tabTo(page, 'Full name')
  await page.keyboard.type('Ines Marlow')
  // One Tab leads from each field to the next, which also fixes their order: name, phone, e-mail.
  await page.keyboard.press('Tab')
  await page.keyboard.type('(401) 555-0187')
  await page.keyboard.press('Tab')
  await page.keyboard.type('ines@example.com')
  await pressByKeyboard(page, 'Select Gift Price')
  // `tabTo` compares only the start of a name, so "$25" finds a field whose name goes on after
  // that. The typed 75 is stored in cents, as 75_00.
  await tabTo(page, '$25')
  await page.keyboard.type('75')
  // A disabled button gets no focus, so `tabTo` could use up its 60 stops before "Buy" can be
  // reached.
  await expect.poll(() => button(page, 'Buy').isEnabled()).toBe(true)
  await pressByKeyboard(page, 'Buy')
  await expect.poll(() => getFocusedName(page)).toContain('THANK YOU!')
  expect(june.ticketAndGiftCardOrders[0]?.gift).toMatchObject({
    recipientName: 'Ines Marlow',
    worth: 75_00,
  })
})

journey(
  'an app sells a club membership with a chosen plan, store, address and period',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    await page.goto(`${servers.site.origin}/shop/buy-app.html`)
    await page.getByRole('button', { name: 'A club' }).click()
    await checkoutOf(page).getByText('The Everyday Four').waitFor()
    await signIn(page)
    // Each of these buttons shows the current choice in its name. Pressing it opens the
    // alternatives, and so the names here depend on the choices June starts with.
    await button(page, 'Delivery').click()
    await button(page, 'From: Tarrow & Finch Providence').click()
    await checkoutOf(page).locator('[data-hook=current-fulfiller-container]').click()
    await checkoutOf(page).getByText('Tarrow & Finch Newport').click()
    await button(page, 'Selected plan: Reds only').click()
    await checkoutOf(page).getByText('With a piece of cheese').click()
    await button(page, 'To Home, 12 Benefit Street, Providence, RI 02903').click()
    await checkoutOf(page).locator('[data-hook=current-address-container]').click()
    await button(page, 'Add new address').click()
    // Typing goes to the focused element, so both polls here also check that the form moves the
    // focus: first to the address search, then to the title once a suggestion is picked.
    await expect.poll(() => getFocusedName(page)).toBe('Please enter the address')
    await page.keyboard.type('118 Wick')
    await page.getByRole('option').first().click()
    await expect.poll(() => getFocusedName(page)).toBe("Title (ex. 'Home') *")
    await page.keyboard.type('Office')
    await button(page, 'Save New Address').click()
    await checkoutOf(page).getByText('To Office, 118 Wickenmoor Street').waitFor()
    await button(page, 'Subscription period').click()
    await checkoutOf(page).getByText('Until canceled').click()
    await checkoutOf(page).getByText('3 month cycles').click()
    // The total is read before the purchase, while the bill still shows, and is compared below
    // with the amount that the backend stored.
    const total = await checkoutOf(page).locator('.pm-bill-total dd').textContent()
    await button(page, 'Buy').click()
    await checkoutOf(page).getByText('THANK YOU!').waitFor()
    const [membership] = june.clubMemberships.values()
    expect(membership).toMatchObject({
      address: expect.stringContaining('118 Wickenmoor'),
      signUpChoices: { from: 'Tarrow & Finch Newport', plan: 'With a piece of cheese', cycles: 3 },
    })
    expect(total).toBe(`$${membership?.total_amount}`)
  },
)

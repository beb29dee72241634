/*
 * Browser journeys on a site's account page, which holds an account panel and an events page in
 * two frames. Each journey calls openAccountPage first and then works with the locators and
 * helpers it returns, which belong to one tab, so a journey with two tabs holds two sets. Sign-ins
 * and sign-outs made in one frame or tab are checked in the others, through the greeting, the
 * panel and the button on the events page. Journeys for a shopper who already has an account must
 * call addJunesAccount before the sign-in, while the sign-up journey starts without one.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { Customer } from '../stand-ins/backend/state/customer'
import type { StandInServers } from '../stand-ins/servers'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { journey, journeyAlsoInFirefox } from './journey'
import { signInAt } from './sign-in'

const EMAIL = 'june@example.com'

/** Adds an account for June, still without an address or a card. */
function addJunesAccount({ backend }: StandInServers) {
  const june = new Customer({
    name: SHOPPER_JUNE.name,
    email: EMAIL,
    phone: SHOPPER_JUNE.phone_number,
    password: SHOPPER_JUNE.password,
  })
  // The database keeps this very object, not a copy. A journey can therefore set store credit on
  // it before the sign-in, and later read the addresses and cards that were saved.
  backend.database.customers.push(june)
  return june
}

async function openAccountPage(page: Page, { site }: StandInServers) {
  await page.goto(`${site.origin}/account.html`)
  // The name matches as a part of the heading, so this wait ends for guests and for signed-in
  // shoppers alike. A second tab relies on that, because it opens with the session of the first.
  await page.getByRole('heading', { name: 'Good evening' }).waitFor()
  // Frame locators look up their frame again at each use, so they stay valid after a reload.
  const panel = page.frameLocator('#account iframe')
  const events = page.frameLocator('#pellmora-events-iframe')
  return {
    panel,
    events,
    // The pressed state is part of the search, so waiting for `attendButton(true)` waits for the
    // change of state and not just for a button.
    attendButton: (pressed: boolean) => events.getByRole('button', { name: "I'm in!", pressed }),
    openPanel: () => page.getByRole('button', { name: 'My account' }).click(),
    // The two greetings differ right after "evening", by a comma or a full stop, so neither helper
    // can match the other's text.
    waitForGreeting: (name: string) => page.getByText(`Good evening, ${name}.`).waitFor(),
    waitForGuestGreeting: () => page.getByText('Good evening.', { exact: true }).waitFor(),
  }
}

journey(
  'a shopper who signs up in the account panel is signed in to every frame until the next sign-out',
  async ({ page, servers }) => {
    const { panel, attendButton, openPanel, waitForGreeting, waitForGuestGreeting } =
      await openAccountPage(page, servers)
    await attendButton(false).waitFor()
    await openPanel()
    await panel.getByText('Continue with Email').click()
    await panel.getByPlaceholder('Email *').fill(EMAIL)
    await panel.getByText('Next').click()
    await panel.getByText('couldn’t find an account').waitFor()
    await panel.getByPlaceholder('Full Name *').fill(SHOPPER_JUNE.name)
    // After a step back and forth, both forms still have what was typed.
    await page.goBack()
    // Nothing is typed again here. Next needs the email that was kept, and the greeting after the
    // sign-up needs the name that was typed before the step back.
    await panel.getByText('Next').click()
    await panel.getByPlaceholder('Password *', { exact: true }).fill(SHOPPER_JUNE.password)
    await panel.getByPlaceholder('Password Confirmation *').fill(SHOPPER_JUNE.password)
    await panel.getByRole('button', { name: 'Sign Up' }).click()
    await waitForGreeting(SHOPPER_JUNE.name)
    // For a guest this click opens a sign-in, as the journey on the events page shows. Here it
    // must lead straight to the pressed state, which proves that the events frame knows the new
    // session.
    await attendButton(false).click()
    await attendButton(true).waitFor()

    await page.reload()
    await waitForGreeting(SHOPPER_JUNE.name)
    await openPanel()
    await panel.getByText('Logout').click()
    // The sign-out has to reach three places: the site's greeting, the button in the events frame,
    // which is no longer pressed, and the panel, which offers the sign-in again.
    await waitForGuestGreeting()
    await attendButton(false).waitFor()
    await panel.getByText('Continue with Email').waitFor()
  },
)

journeyAlsoInFirefox(
  'a shopper who first mistypes the code of a phone sign-in still gets to the checkout',
  async ({ page, servers }) => {
    addJunesAccount(servers)
    const { panel, waitForGreeting } = await openAccountPage(page, servers)
    const expectedCalls = ['customerChanged', 'closeUs', 'customerChanged', 'customerLoggedIn']
    // The listener must be in place before the click on "Check out", or the first calls would be
    // missed.
    await page.evaluate(() => {
      const calls: string[] = []
      addEventListener('message', ({ data }) => {
        // A message of type `CustomerProfile_closeUs_request` yields `closeUs`. If a message has
        // no type, `exec` tests the text "undefined", finds nothing, and the empty array leaves
        // `name` undefined.
        const [, name] = /CustomerProfile_(\w+)_request/.exec(data?.type) ?? []
        if (name) calls.push(name)
      })
      // This puts the same array on the window, so calls that arrive later are in it when the test
      // reads `calls` at the end.
      Object.assign(window, { calls })
    })
    await page.getByRole('button', { name: 'Check out' }).click()
    await panel.getByText('Continue with Phone').click()
    await panel.getByPlaceholder('Phone Number').fill('401 555 0142')
    await panel.getByText('Next').click()
    const code = panel.getByPlaceholder('Verification code')
    await code.fill('654321')
    await panel.getByRole('button', { name: 'Login' }).click()
    await panel.getByText('This code is wrong or too old.').first().waitFor()
    await code.fill('123456')
    await panel.getByRole('button', { name: 'Login' }).click()
    await page.getByText('To the checkout.').waitFor()
    await waitForGreeting(SHOPPER_JUNE.name)
    expect(await page.locator('#panel[inert]').count()).toBe(1)
    // The order counts as well as the names. Calls after the fourth are ignored.
    expect(((await page.evaluate('calls')) as string[]).slice(0, 4)).toEqual(expectedCalls)
  },
)

journey(
  'a sign-in on the events page also signs in the account panel',
  async ({ page, servers }) => {
    addJunesAccount(servers)
    const { panel, events, attendButton, waitForGreeting, openPanel } = await openAccountPage(
      page,
      servers,
    )
    await attendButton(false).click()
    await events.getByRole('button', { name: 'Cancel' }).click()
    // The second click shows that a cancelled sign-in can be started again.
    await attendButton(false).click()
    await events.getByText('Continue with Email').click()
    await events.getByPlaceholder('Email *').fill(EMAIL)
    await events.getByText('Next').click()
    await events.getByText('Forgot Password?').click()
    await events.getByText(`If ${EMAIL} has an account, a link`).first().waitFor()
    // Asking for a reset link must leave the password form usable, as the login goes on from
    // there.
    await events.getByPlaceholder('Password *').fill(SHOPPER_JUNE.password)
    await events.getByRole('button', { name: 'Login' }).click()
    // Nobody clicks the button again after the login, so the click made as a guest has to take
    // effect now.
    await attendButton(true).waitFor()
    await waitForGreeting(SHOPPER_JUNE.name)
    await openPanel()
    await panel.getByText('Logout').waitFor()
  },
)

journey(
  'the profile shows store credit, and saves a new address and a new card, which other tabs show at once',
  async ({ context, page, servers }) => {
    const june = addJunesAccount(servers)
    // Read as cents, 366 is $3.66, and with the $1.34 in the message below it makes $5.00. If one
    // number changes, the other must follow.
    june.storeCredits.set(PROVIDENCE_ID, 366)
    const { panel, openPanel, waitForGreeting } = await openAccountPage(page, servers)
    await openPanel()
    await signInAt(panel)
    await waitForGreeting(SHOPPER_JUNE.name)
    await panel.getByText('you need $1.34 more store credit').waitFor()
    // Both tabs share one browser context and so one session, which is why the second tab needs no
    // sign-in.
    const otherTab = await openAccountPage(await context.newPage(), servers)
    await otherTab.openPanel()
    const otherTabsCards = otherTab.panel.getByRole('button', { name: 'Credit Cards' })
    // The label must be without a 1 at first, or the last check of this journey would prove
    // nothing.
    expect(await otherTabsCards.textContent()).not.toContain('1')
    await page.bringToFront()

    await panel.getByRole('button', { name: 'Addresses' }).click()
    await panel.getByPlaceholder('Enter street address and zip code').fill('12 bene')
    await panel.getByText('12 Benefit Street').click()
    await panel.getByText('Save Address').click()
    await panel.getByText('12 Benefit Street, Providence, RI').waitFor()
    expect(june.addresses).toHaveLength(1)
    await panel.getByRole('dialog').getByRole('button', { name: 'Close' }).click()

    await panel.getByRole('button', { name: 'Credit Cards' }).click()
    await panel.getByPlaceholder('Card Number *').fill('4242 4242 4242 4242')
    await panel.getByPlaceholder('Exp. Date MM/YY').fill('12/41')
    await panel.getByPlaceholder('CVV').fill('123')
    const zip = panel.getByPlaceholder('Zip Code')
    await zip.fill('029')
    const save = panel.getByRole('button', { name: 'Save Credit Card' })
    await save.click()
    await panel.getByText('Postal code is invalid').waitFor()
    await zip.fill('02903')
    await save.click()
    await panel.getByText('**** 4242').waitFor()
    // Exactly one card also shows that the attempt with the incomplete zip code saved nothing.
    expect(june.cards).toHaveLength(1)
    // The other tab is never reloaded, so it has to learn of the card by itself, and polling gives
    // it time.
    await expect.poll(() => otherTabsCards.textContent()).toContain('1')
  },
)

journey(
  'a sign-out in another tab signs out here too, even while a dialog covers the profile',
  async ({ context, page, servers }) => {
    addJunesAccount(servers)
    const firstTab = await openAccountPage(page, servers)
    await firstTab.openPanel()
    await signInAt(firstTab.panel)
    await firstTab.waitForGreeting(SHOPPER_JUNE.name)
    await firstTab.panel.getByRole('button', { name: 'Credit Cards' }).click()

    const secondTab = await openAccountPage(await context.newPage(), servers)
    await secondTab.waitForGreeting(SHOPPER_JUNE.name)
    await secondTab.openPanel()
    await secondTab.panel.getByText('Logout').click()
    await firstTab.waitForGuestGreeting()
    // A click needs a button that nothing covers, so this also proves that the open card dialog
    // went away with the session.
    await firstTab.panel.getByText('Continue with Email').click()
  },
)

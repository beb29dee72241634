/*
 * Follows shoppers through events and tickets: finding an event, signing in, paying, and going
 * back or reloading on the way. The event and its checkout are used inside an iframe, while lists,
 * cart and account button can belong to the merchant's page, so each journey keeps separate
 * locators for page and frame. The shopper is added to the backend before she signs in, and the
 * returned record later shows what was really ordered. Browser history is a subject in itself
 * here, so the order of goto, goBack and reload matters.
 */
import type { FrameLocator } from 'playwright-core'
import { expect } from 'vitest'
import { NEWPORT_ID, PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { addShopperJune, JUNES_EMAIL } from '../stand-ins/known-shopper'
import { SHOPPER_JUNE } from '../stand-ins/shoppers'
import { journey, phoneJourney } from './journey'

/**
 * Expects the sign-in pop-up to be open or about to open in the given frame. It returns right
 * after the tap on Login, so the caller has to wait for whatever the sign-in should bring.
 */
async function signIn(page: FrameLocator) {
  await page.getByText('Continue with Email').click()
  await page.getByPlaceholder('Email *').fill(JUNES_EMAIL)
  await page.getByRole('button', { name: 'Next' }).click()
  await page.getByPlaceholder('Password *').fill(SHOPPER_JUNE.password)
  await page.getByRole('button', { name: 'Login', exact: true }).click()
}

/** Runs in the page. Unlike a tap of Playwright, this doesn’t scroll to the element. */
function waitUntilInSight(element: Element) {
  return new Promise<void>(resolve => {
    // The observer reports once at the start, and then whenever the visible share crosses 0.95. A
    // first report of 0.4 is ignored, a later one of 0.97 resolves the promise. With no root
    // given, the share counts what is visible in the outermost page, so a button cut off by the
    // edge of the frame isn't in sight. If it never gets there, the journey times out.
    const observer = new IntersectionObserver(
      entries => {
        if (!entries.some(entry => entry.intersectionRatio > 0.9)) return
        observer.disconnect()
        resolve()
      },
      { threshold: 0.95 },
    )
    observer.observe(element)
  })
}

journey(
  'a shopper signs up for one event, and buys two tickets for another after a card was refused',
  async ({ page, servers }) => {
    const june = addShopperJune(servers.backend)
    await page.goto(`${servers.site.origin}/shop/events.html`)
    const events = page.frameLocator('#pellmora-events-iframe')
    await events.getByText('The Friday pour').click()
    await events.getByRole('button', { name: "I'm in!" }).click()
    await signIn(events)
    await events.getByRole('button', { name: "I'm in!", pressed: true }).waitFor()
    expect([...june.attendedFreeEventIds]).toEqual(['friday-pour'])

    await page.goBack()
    const tickets = events.getByRole('button', { name: 'Get Tickets ($35.00)' })
    const tasting = events.getByRole('button', { name: 'Loire by the glass', exact: true })
    await tasting.click()
    await tickets.click()
    // The first step back leaves only the checkout, the second one the event.
    await events.getByRole('heading', { name: 'Checkout' }).waitFor()
    await page.goBack()
    // A trial click proves that the event is in sight and uncovered again, without opening the
    // checkout a second time.
    await tickets.click({ trial: true })
    await page.goBack()
    await tasting.click()
    await tickets.click()
    // Two tickets at $35.00 make $70.00, and the awaited total of $74.90 includes a further $4.90.
    await events.getByLabel('Loire by the glass').selectOption('2')
    await events.getByText('(Change)').click()
    await events.getByRole('button', { name: 'New payment method' }).click()
    // This card can be saved, as its last digits appear afterwards, but the payment with it is
    // refused. That leads to the second attempt with another card.
    await events.getByPlaceholder('Card Number *').fill('4000000000000341')
    await events.getByPlaceholder('Exp. Date MM/YY').fill('12/41')
    await events.getByPlaceholder('CVV').fill('123')
    await events.getByPlaceholder('Zip Code').fill('02903')
    await events.getByRole('button', { name: 'Save Credit Card' }).click()
    const confirm = events.getByRole('button', { name: 'Confirm Purchase' })
    await events.getByText('0341').waitFor()
    await events.getByText('$74.90').waitFor()
    await confirm.click()
    await events.getByText('Your bank did not accept this payment.').waitFor()
    await events.getByText('(Change)').click()
    await events.getByRole('button', { name: /^Select.*4242/ }).click()
    await confirm.click()
    await events.getByText('You are all set').waitFor()
    await page.keyboard.press('Enter')
    await events.getByRole('button', { name: 'View Your Tickets' }).click()
    await events.getByText('2 x Loire by the glass').waitFor()
    await page.keyboard.press('Escape')
    // One order for two confirmed attempts: the refused payment must not leave an order behind.
    expect(june.ticketAndGiftCardOrders).toHaveLength(1)

    // The account panel shows the new card. A sign-out there also hides the tickets.
    await page.getByRole('button', { name: 'Profile' }).click()
    const account = page.frameLocator('#pellmora-customer-profile-iframe')
    await account.getByRole('button', { name: 'Credit Cards' }).click()
    await account.getByText('0341').waitFor()
    await account.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
    await account.getByText('Logout').click()
    await account.getByRole('button', { name: 'Close' }).click()
    // A name given as a string matches a part of the label, so this also finds a button that shows
    // the price behind the words.
    await events.getByRole('button', { name: 'Get Tickets' }).click()
    // After the next sign-in the shopper sees the bought tickets instead of a new checkout.
    await signIn(events)
    await events.getByText('2 x Loire by the glass').waitFor()
  },
)

// journey.for hands each row to the function as one array, with the page and servers as second
// argument. The row's first text fills the %s in the title and is skipped in the parameters.
journey.for([
  ['in another store’s list, in a frame', 'events.html'],
  ['in another store’s list, as a part of the page', 'events.html?inline'],
  ['behind a link that does not name the store', '?event-id=brewers-table'],
] as const)(
  'tickets are paid to the store of the event: %s',
  async ([, address], { page, servers }) => {
    const june = addShopperJune(servers.backend)
    servers.backend.database.getEvent('brewers-table').tickets!.left = 3
    // An init script runs before the page's own scripts on every load, so the entry is also in
    // place after the reload below.
    await page.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    await page.goto(`${servers.site.origin}/shop/${address}`)
    const event = page.frameLocator('#pellmora-events-iframe')
    // An address that starts with "?" opens the event directly. Otherwise the event is picked from
    // a list, which is in the page itself for "inline" and in the frame if not, while the event
    // opens in the frame in both cases. The reload then checks that the event stays open.
    if (!address.startsWith('?')) {
      const list = address.endsWith('inline') ? page : event
      await list.getByLabel('Choose Store').selectOption('Tarrow & Finch Newport')
      await list.getByText("The brewer's table").click()
      await event.getByRole('button', { name: 'Get Tickets' }).waitFor()
      await page.reload()
    }
    await event.getByRole('button', { name: 'Get Tickets' }).click()
    await signIn(event)
    await event.getByRole('button', { name: 'Confirm Purchase' }).click()
    await event.getByText('You are all set').waitFor()
    // The store is read from the order that reached the backend, not from the screen. The expected
    // array also demands exactly one order.
    expect(june.ticketAndGiftCardOrders.map(({ order }) => order.receiver?.node_id)).toEqual([
      NEWPORT_ID,
    ])
  },
)

phoneJourney(
  'the shop’s buttons hide while a pop-up is open in the page',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/shop/events.html?event-id=loire-tasting`)
    const event = page.frameLocator('#pellmora-events-iframe')
    const cart = page.getByRole('button', { name: 'Cart' })
    await cart.waitFor()
    const tickets = event.getByRole('button', { name: 'Get Tickets' })
    await tickets.tap()
    await event.getByText('Continue with Email').waitFor()
    await cart.waitFor({ state: 'hidden' })
    await event.getByRole('button', { name: 'Cancel' }).tap()
    await cart.waitFor()

    // Far down the page a pop-up opens without scrolling the page.
    await page.addStyleTag({ content: 'body { padding-top: 1500px }' })
    // Playwright scrolls to an element before a tap if it has to. Centring the button first makes
    // that unnecessary, so a changed position afterwards comes from the pop-up.
    await tickets.evaluate(button => button.scrollIntoView({ block: 'center' }))
    const scrollPosition = await page.evaluate(() => scrollY)
    await tickets.tap()
    await event.getByText('Continue with Email').waitFor()
    expect(await page.evaluate(() => scrollY)).toBe(scrollPosition)
  },
)

phoneJourney(
  'on a phone held sideways, the button below the list of cards is in sight',
  async ({ page, servers }) => {
    addShopperJune(servers.backend)
    // With a height of 360 px, a long list of cards can push the button below it out of sight.
    await page.setViewportSize({ width: 740, height: 360 })
    await page.goto(`${servers.site.origin}/shop/events.html?event-id=loire-tasting`)
    const event = page.frameLocator('#pellmora-events-iframe')
    await event.getByRole('button', { name: 'Get Tickets' }).tap()
    await signIn(event)
    await event.getByText('(Change)').tap()
    // A tap would scroll to the button and hide the problem, so the test just watches until it is
    // visible.
    await event.getByRole('button', { name: 'New payment method' }).evaluate(waitUntilInSight)
  },
)

journey(
  'after a script failed to load, the next tap on the button loads it',
  async ({ page, servers }) => {
    await page.goto(`${servers.site.origin}/shop/events.html?event-id=loire-tasting`)
    const events = page.frameLocator('#pellmora-events-iframe')
    const buy = events.getByRole('button', { name: 'Get Tickets' })
    await buy.waitFor()
    // The block starts once the button is there, so what the event itself needed has loaded and
    // just the script behind the tap fails.
    await page.route('**/scripts/events-*.js', route => route.abort())
    await buy.click()
    await events.locator('.toast', { hasText: 'That did not work.' }).waitFor()
    await page.unrouteAll()
    // There is no reload between the two taps, so the failed attempt must not be remembered as the
    // final result.
    await buy.click()
    await events.getByText('Continue with Email').waitFor()
  },
)

journey(
  'the search for events by store, time and text is restored by the back button',
  async ({ page, servers }) => {
    const { origin } = servers.site
    await page.goto(`${origin}/shop/tastings.html`)
    await page.getByLabel('Choose Store').selectOption('Tarrow & Finch Newport')
    await page.getByText('Wharf weekend').waitFor()
    await page.getByRole('tab', { name: 'Past' }).click()
    await page.getByText('No Events').waitFor()
    await page.getByLabel('Choose Store').selectOption('Tarrow & Finch Providence')
    const searchField = page.getByPlaceholder('Search events...')
    await searchField.fill('soup')
    await searchField.press('Enter')
    await page.getByText('Harvest lunch').waitFor()
    // Another document replaces the list here, so store and text have to be restored from
    // something that outlasts the page.
    await page.goto(`${origin}/shop/journal.html`)
    await page.goBack()
    await page.getByText('Harvest lunch').waitFor()
    expect(await searchField.inputValue()).toBe('soup')
    const store = page.getByLabel('Choose Store').locator('option:checked')
    expect(await store.textContent()).toBe('Tarrow & Finch Providence')

    // For events in a frame, the search is in the address of the merchant's page, and survives a reload.
    await page.goto(`${origin}/shop/events.html?event-state=past`)
    const frame = page.frameLocator('#pellmora-events-iframe')
    await frame.getByText('Harvest lunch').click()
    await frame.getByRole('button', { name: 'Get Tickets' }).waitFor()
    await page.reload()
    await frame.getByRole('button', { name: 'Get Tickets' }).waitFor()
    // A reload adds no entry to the history, so a single step back leads from the event to the
    // list of past events.
    await page.goBack()
    await frame.getByRole('tab', { name: 'Past', selected: true }).waitFor()
    await frame.getByText('Harvest lunch').waitFor()
  },
)

journey('a site with a checkout page sells its tickets there', async ({ page, servers }) => {
  const { origin } = servers.site
  // This visit puts a known page into the history before the event, and the last step back should
  // end there.
  await page.goto(`${origin}/shop/journal.html`)
  await page.goto(`${origin}/events/?event-id=loire-tasting`)
  const events = page.frameLocator('#pellmora-events-iframe')
  await events.getByRole('button', { name: 'Get Tickets' }).click()
  await page.waitForURL(`**/checkout/?event-id=loire-tasting&merchant-id=${PROVIDENCE_ID}`)
  await page.getByText('Loire by the glass').waitFor()
  await page.getByRole('button', { name: 'Login / Sign Up' }).click()
  const account = page.frameLocator('#pellmora-customer-profile-iframe')
  const signInButton = account.getByText('Continue with Email')
  await signInButton.click({ trial: true })
  // The first step back closes the sign-in panel and stays on the checkout page. The second one
  // has to reach the journal directly, so the event page between the two must not remain as a stop
  // in the history.
  await page.goBack()
  await signInButton.waitFor({ state: 'hidden' })
  await page.goBack()
  await page.waitForURL('**/shop/journal.html')
})

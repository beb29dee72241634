/*
 * Walks through the panels around the shop (events, chat, clubs, account, cart) and checks which
 * of them is open after steps back, a slow load, a reload or a link. Each panel is a frame whose
 * id contains its name, while the buttons that open it from outside belong to the merchant's page.
 * Every journey sets `ageVerified` before the page's own scripts run, so that the age question
 * doesn't get in the way.
 */
import { expect } from 'vitest'
import { addShopperJune } from '../stand-ins/known-shopper'
import { journey } from './journey'
import { signInAt } from './sign-in'

// Runs once for each address, which also fills the `%s` in the title.
journey.for(['/shop/', '/shop/inline.html'])(
  'at %s the shopper can open events, the chat and the checkout of a club',
  async (address, { servers, context, page }) => {
    addShopperJune(servers.backend)
    await context.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    const panel = (name: string) => page.frameLocator(`#pellmora-${name}-iframe`)
    await page.goto(servers.site.origin + address)

    await page.getByRole('button', { name: 'Notifications' }).click()
    await panel('notification').getByText('See the event').click()
    // A trial click waits until the button could be clicked, with nothing over it, but doesn't
    // click. So it proves that the panel is usable without leaving it.
    await panel('events').getByRole('button', { name: 'Get Tickets' }).click({ trial: true })
    await panel('events').getByRole('button', { name: 'Close' }).click()

    await page.getByRole('button', { name: 'Chat' }).click()
    await panel('chat').getByPlaceholder('Type your message here').waitFor()
    await panel('chat').getByRole('button', { name: 'Close' }).click()

    // Matches the container only while it has the class `opened`. `detached` below therefore means
    // that nothing matches any more, whether the element or just its class is gone.
    const clubs = page.locator('.pellmora-wine-club-container.opened')
    await page.getByRole('button', { name: 'Our Clubs' }).click()
    await panel('wine-club').getByRole('button', { name: 'The Cellar Two' }).click()
    // After the panel's own button has led back to the list, a step back closes the panel.
    await panel('wine-club').getByRole('button', { name: 'Back' }).click()
    await panel('wine-club').getByRole('tab', { name: 'Plans' }).waitFor()
    await page.goBack()
    await clubs.waitFor({ state: 'detached' })
    await page.getByRole('button', { name: 'Our Clubs' }).click()
    await panel('wine-club').getByText('Subscribe Now').first().click()
    const account = panel('customer-profile')
    await signInAt(account)
    await panel('cart').getByRole('button', { name: 'Join Now' }).click({ trial: true })
    // The clubs have to make way once the cart shows the checkout of the membership.
    await expect.poll(() => clubs.count()).toBe(0)

    // After the steps back from the confirmation, the cart's button opens the cart again.
    await panel('cart').getByRole('button', { name: 'Join Now' }).click()
    await panel('cart').getByText('For joining our').waitFor()
    await page.goBack()
    await clubs.waitFor()
    await page.goBack()
    await clubs.waitFor({ state: 'detached' })
    // Without `exact`, the name would match any button that has “cart” somewhere in its name.
    await page.getByRole('button', { name: 'Cart', exact: true }).click()
    await panel('cart').getByText('The Cart Is Empty').waitFor()
  },
)

journey(
  'a notification opens its event or product even while the shop still loads',
  async ({ servers, context, page }) => {
    await context.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    let letPageLoad = () => {}
    // The promise runs its function at once, so `letPageLoad` is already the real `resolve` when
    // the journey calls it.
    const mayLoad = new Promise<void>(resolve => {
      letPageLoad = resolve
    })
    // Holds back the shop's page until `letPageLoad` is called; later requests pass straight
    // through. The route must exist before `goto`, or the request would slip past it.
    await page.route('**/store_front_inline/', async route => {
      await mayLoad
      await route.continue()
    })
    const panel = (name: string) => page.frameLocator(`#pellmora-${name}-iframe`)
    await page.goto(`${servers.site.origin}/shop/inline.html`)
    await page.getByRole('button', { name: 'Notifications' }).click()
    await panel('notification').getByText('See the event').click()
    await panel('events').getByRole('button', { name: 'Get Tickets' }).click({ trial: true })
    await panel('events').getByRole('button', { name: 'Close' }).click()

    await page.getByRole('button', { name: 'Notifications' }).click()
    await panel('notification').getByText('Open Product').last().click()
    // The product was chosen while the shop was still held back, so the choice has to survive
    // until the shop can show it.
    letPageLoad()
    await page.getByRole('heading', { name: 'Gullhouse Fogbank Hazy IPA' }).waitFor()
  },
)

journey(
  'an event from a link stays open, also after a reload, until the shopper closes it',
  async ({ servers, context, page }) => {
    await context.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    await page.goto(`${servers.site.origin}/shop/?event-id=loire-tasting&utm_source=letter`)
    const event = page.frameLocator('#pellmora-events-iframe')
    const tickets = event.getByRole('button', { name: 'Get Tickets' })
    await tickets.click({ trial: true })
    // A phone reloads a page that it has unloaded in the background.
    await page.reload()
    await tickets.click({ trial: true })
    await event.getByRole('button', { name: 'Close' }).click()
    // Closing the event removes only `event-id`: from `?event-id=loire-tasting&utm_source=letter`
    // the merchant's own parameter remains. Otherwise a reload would open the event again.
    await expect.poll(() => new URL(page.url()).search).toBe('?utm_source=letter')
  },
)

journey('closed panels never flash over the page while it loads', async ({ servers, page }) => {
  await page.addInitScript(() => {
    localStorage.setItem('ageVerified', 'true')
    // The event bubbles up to the window, so one listener hears every container. The classes are
    // kept on the body, where the journey can read them later, and a failure shows which panel
    // moved.
    addEventListener('transitionrun', ({ target }) => {
      const { id, classList } = target as Element
      if (id === 'pellmora-container') document.body.dataset.seen = String(classList)
    })
  })
  await page.goto(`${servers.site.origin}/shop/`)
  // Without this wait the check could pass simply because no panel exists yet.
  await page.locator('#pellmora-events-iframe').waitFor({ state: 'attached' })
  expect(await page.evaluate(() => document.body.dataset.seen)).toBeUndefined()
})

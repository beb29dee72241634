import { expect } from 'vitest'
import { JUNES_EMAIL, knowJune } from '../stand-ins/known-shopper'
import { JUNE } from '../stand-ins/shoppers'
import { journey } from './journey'

journey.for(['/shop/', '/shop/inline.html'])(
  'at %s news lead to an event, the counter to a word, and a club to its checkout',
  async (address, { world, context, page }) => {
    knowJune(world.backend)
    await context.addInitScript(() => localStorage.setItem('ageVerified', 'true'))
    const panel = (name: string) => page.frameLocator(`#pellmora-${name}-iframe`)
    await page.goto(world.site.origin + address)

    await page.getByRole('button', { name: 'Notifications' }).click()
    await panel('notification').getByText('See the event').click()
    await panel('events').getByRole('button', { name: 'Get Tickets' }).click({ trial: true })
    await panel('events').getByRole('button', { name: 'Close' }).click()

    await page.getByRole('button', { name: 'Chat' }).click()
    await panel('chat').getByPlaceholder('Type your message here').waitFor()
    await panel('chat').getByRole('button', { name: 'Close' }).click()

    await page.getByRole('button', { name: 'Our Clubs' }).click()
    await panel('wine-club').getByText('Subscribe Now').first().click()
    const account = panel('customer-profile')
    await account.getByText('Continue with Email').click()
    await account.getByPlaceholder('Email *').fill(JUNES_EMAIL)
    await account.getByText('Next').click()
    await account.getByPlaceholder('Password *').fill(JUNE.password)
    await account.getByRole('button', { name: 'Login' }).click()
    await panel('cart').getByRole('button', { name: 'Join Now' }).click({ trial: true })
    expect(await page.locator('.pellmora-wine-club-container.opened').count()).toBe(0)
  },
)

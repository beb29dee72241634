/*
 * Taps the buttons of two notifications on a news page and checks that the shop's frame opens the
 * product or adds the coupon.
 */
import { journey } from './journey'

journey(
  'one notification opens a product, and another one adds a coupon',
  async ({ page, servers }) => {
    const site = `${servers.site.origin}/shop`
    await page.goto(`${site}/news.html`)
    const news = page.frameLocator('#pellmora-notification-iframe')
    const message = (title: string) => news.locator('article', { hasText: title })
    await message('Fresh cans from the bay').getByRole('button', { name: 'Open Product' }).click()
    const shop = page.frameLocator('#pellmora-store-front-iframe')
    await page.frameLocator('#pellmora-age-verification-iframe').getByText('Yes').click()
    await shop.getByRole('heading', { name: 'Gullhouse Fogbank' }).waitFor()

    await page.goto(`${site}/news.html`)
    // Uses the keyboard, so the button must also work without a pointer. The age gate was answered
    // on the first visit.
    await message('Harvest week').getByRole('button', { name: 'Use Coupon' }).press('Enter')
    await shop.getByText('The coupon HARVEST10 was added to this order').first().waitFor()
  },
)

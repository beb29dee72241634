import { expect } from 'vitest'
import { PROVIDENCE_ID } from '../stand-ins/backend/shop/stores'
import { journeyAlsoInFirefox } from './journey'

for (const router of ['vue', 'react', 'turbo'])
  journeyAlsoInFirefox(
    `beside a site’s own router, each step back shows the right page, and the shop loads only once: ${router}`,
    async ({ servers, context, page }) => {
      await context.addInitScript(
        `origin === 'null' || localStorage.setItem('ageVerified', 'true')`,
      )
      delete servers.backend.database.getStore(PROVIDENCE_ID).app_notification
      const shopUrl = `${servers.site.origin}/routers/${router}/`
      // This also finds out whether there are two shops.
      const shop = page.frameLocator('#pellmora-store-front-iframe')
      const bottle = shop.locator('#product-cart-actions')
      const cart = page.frameLocator('#pellmora-cart-iframe').getByText('The Cart Is Empty')
      const expectUrl = (url: string | RegExp) => expect.poll(() => page.url()).toMatch(url)
      const expectList = async () => {
        await shop.locator('.name > *').first().waitFor()
        await bottle.waitFor({ state: 'detached' })
        await expect.poll(() => page.url()).toBe(shopUrl)
      }
      // These steps load no page for which these methods could wait.
      const goBack = () => void page.goBack().catch(() => {})
      const goForward = () => void page.goForward().catch(() => {})

      // An app's server answers each path with the same page.
      await context.route(/\/visit$/, route => route.continue({ url: shopUrl }))
      await page.goto(`${shopUrl}visit${router === 'turbo' ? '.html' : ''}`)
      await page.getByText('The shop at the harbour').waitFor()
      await page.evaluate('scrollTo(0, 300)')
      // A real click would first scroll to the link.
      await page.getByRole('link', { name: 'Shop' }).dispatchEvent('click')
      await shop.locator('.name > *').nth(9).click()
      await bottle.waitFor()
      await expectUrl(/product-id=/)
      const bottleUrl = page.url()
      await page.getByRole('button', { name: 'Cart' }).click()
      await cart.waitFor()
      goBack()
      await cart.waitFor({ state: 'hidden' })
      await bottle.click({ trial: true })
      expect(page.url()).toBe(bottleUrl)
      goBack()
      await expectList()
      goForward()
      await bottle.waitFor()
      const loadCount = servers.widgets.requests.filter(path => path === '/store_front/').length
      expect(loadCount).toBe(1)

      // The router takes the bottle's page for the page of this link.
      await page.getByRole('link', { name: 'Shop' }).click()
      await expectList()
      goBack()
      await bottle.waitFor()
      expect(page.url()).toBe(bottleUrl)

      await page.getByRole('link', { name: 'Visit us' }).click()
      await page.getByText('The shop at the harbour').waitFor()
      await expectUrl(/visit/)
      goBack()
      await bottle.waitFor()
      expect(page.url()).toBe(bottleUrl)
      goBack()
      await expectList()
      goBack()
      await page.getByText('The shop at the harbour').waitFor()
      // Turbo may take a late scroll of the shop's page for one of this page.
      if (router !== 'turbo') await expect.poll(() => page.evaluate('scrollY')).toBe(300)

      goForward()
      await expectList()
      goForward()
      await bottle.waitFor()
      await page.reload()
      await bottle.waitFor()
      goBack()
      await expectList()
    },
  )

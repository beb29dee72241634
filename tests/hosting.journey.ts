import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { journey } from './journey'

const question = (page: Page) =>
  page
    .frameLocator('#pellmora-age-verification-iframe')
    .getByText('We sell wine, beer and spirits to adults only.')

journey(
  'a new merchant’s site works from the moment that it is listed',
  async ({ world, page }) => {
    const origin = world.site.origin.replace('127.0.0.1', 'localhost')
    const told = page.waitForEvent('console', line => line.text().includes('not on the list'))
    await page.goto(`${origin}/age-gate.html`)
    expect((await told).text()).toContain(`${origin} is not on the list of sites`)

    await world.listSite(origin)
    await page.reload()
    await question(page).waitFor()
  },
)

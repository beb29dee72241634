import type { Browser } from 'playwright-core'
import type { StandInServers } from '../../../stand-ins/servers'

/** How many search requests the backend gets while a shopper types ten letters quickly. */
export async function countSearchRequests(browser: Browser, { site, backend }: StandInServers) {
  const page = await browser.newPage()
  await page.goto(`${site.origin}/elements/`)
  await page.getByRole('searchbox').pressSequentially('chardonnay', { delay: 80 })
  await page.locator('.search-result').first().waitFor()
  await page.close()
  return backend.requests.filter(({ path }) => path.endsWith('search_preview.json')).length
}

import type { Browser, Request } from 'playwright-core'
import type { World } from '../../../stand-ins/world'

/** How many answers of the backend, one after the other, the app's first products have to wait for. */
export async function toFirstShelf(browser: Browser, world: World): Promise<number> {
  const context = await browser.newContext({ viewport: { width: 360, height: 780 } })
  const page = await context.newPage()
  /** For each answered request, how many of them are in a row up to it. */
  const answered = new Map<Request, number>()
  const started = new Map<Request, number>()
  page.on('request', request => {
    if (new URL(request.url()).origin === world.backend.origin)
      started.set(request, 1 + Math.max(0, ...answered.values()))
  })
  page.on('requestfinished', request => {
    if (!/\/pictures\//.test(request.url())) answered.set(request, started.get(request) ?? 0)
  })
  await page.goto(`${world.widgets.origin}/store_mobile/`)
  await page.locator('.pm-product-wrapper').first().waitFor({ state: 'attached' })
  const shelf = [...answered.keys()].find(request => request.url().includes('app_categories'))
  await context.close()
  return answered.get(shelf!)!
}

import type { Browser, Frame, Page } from 'playwright-core'
import type { World } from '../../stand-ins/world'

const VISITS = 9
/** A phone's processor is so many times slower. */
const SLOWER = 4

interface Visit {
  /** When the merchant's own page shows something, and the longest time it stands still, in ms. */
  paint: number
  longest: number
}

/**
 * What a shop costs the merchant's page that it stands in: the same page with and without our script,
 * in turn. The shop comes from another site, so browsers run its frames beside the page.
 */
export async function besideTheShop(browser: Browser, world: World) {
  const shop = new URL('/shop/', world.site.origin)
  shop.hostname = 'localhost'
  await world.listSite(shop.origin)
  const withShop: Visit[] = []
  const alone: Visit[] = []
  for (let visit = 0; visit < VISITS; visit++) {
    withShop.push(await visitTo(browser, shop.href, true))
    alone.push(await visitTo(browser, shop.href, false))
  }
  const ratio = (what: keyof Visit) => median(withShop, what) / median(alone, what)
  return { paint: ratio('paint'), longest: ratio('longest') }
}

async function visitTo(browser: Browser, address: string, hasShop: boolean): Promise<Visit> {
  const context = await browser.newContext({ viewport: { width: 390, height: 800 } })
  const page = await context.newPage()
  if (!hasShop) await page.route('**/pellmora-widget*', route => route.abort())
  const devTools = await context.newCDPSession(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  const shown = hasShop && firstProduct(page)
  await page.goto(address)
  await shown
  await page.waitForTimeout(2000)
  const visit = await page.evaluate(async () => {
    const [paint] = performance.getEntriesByName('first-contentful-paint')
    const tasks = await new Promise<number[]>(resolve => {
      new PerformanceObserver(list =>
        resolve(list.getEntries().map(({ duration }) => duration)),
      ).observe({ type: 'longtask', buffered: true })
      setTimeout(() => resolve([]), 300)
    })
    return { paint: paint?.startTime ?? 0, longest: Math.max(50, ...tasks) }
  })
  await context.close()
  return visit
}

/** From the page's start to the first bottle in the shop, and what was asked for until then. */
export async function toFirstProduct(browser: Browser, world: World) {
  const visits: { ms: number; requests: number }[] = []
  for (let visit = 0; visit < VISITS; visit++) {
    const context = await browser.newContext()
    const page = await context.newPage()
    const asked = () => world.widgets.requests.length + world.backend.requests.length
    const before = asked()
    const start = performance.now()
    const shown = firstProduct(page)
    await page.goto(`${world.site.origin}/shop/`, { waitUntil: 'commit' })
    await shown
    visits.push({ ms: performance.now() - start, requests: asked() - before })
    await context.close()
  }
  return visits.sort((a, b) => a.ms - b.ms)[VISITS >> 1]!
}

/** Looked for in the shop's frame alone: a search from the merchant's page keeps that page busy. */
async function firstProduct(page: Page) {
  const isShop = (frame: Frame) => frame.url().includes('/store_front/')
  const shop = await page.waitForEvent('framenavigated', isShop)
  await shop.locator('.pm-product-wrapper').first().waitFor()
}

function median(visits: Visit[], what: keyof Visit) {
  return visits.map(visit => visit[what]).sort((a, b) => a - b)[VISITS >> 1]!
}

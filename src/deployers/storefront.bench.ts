import { setTimeout } from 'node:timers/promises'
import type { Browser, Frame, Page } from 'playwright-core'
import type { World } from '../../stand-ins/world'

const VISITS = 5
const PAIRS = 5
/** A visit is watched for no longer than this, in ms. */
const WATCHED = 5000

/** What the merchant's own page takes of the processor's time, in ms. */
interface Visit {
  /** Until it shows something. */
  paint: number
  /** For its longest task: so long it stands still. */
  longest: number
}

/**
 * What a part of ours costs the merchant's page that it stands in: the same page with and without our
 * script, in turn. Our frames come from another site, so browsers run them beside the page.
 */
export async function besideUs(browser: Browser, world: World, page: string) {
  const shop = await ownSite(world, page)
  world.backend.photographer = photographer(browser)
  const pairs: { withShop: Visit; alone: Visit }[] = []
  for (let pair = 0; pair < PAIRS; pair++) {
    const withShop = await visitTo(browser, world, shop)
    const scripts = world.widgets.folders.splice(0)
    const alone = await visitTo(browser, world, shop)
    world.widgets.folders.push(...scripts)
    pairs.push({ withShop, alone })
  }
  // A machine is quick and slow by turns: what two neighbours differ in is the shop.
  const ratio = (what: keyof Visit) =>
    median(pairs.map(({ withShop, alone }) => withShop[what] / alone[what]))
  return { paint: ratio('paint'), longest: ratio('longest') }
}

/**
 * Stores show photographs, which browsers unpack beside the page. Drawings they lay out in it, each like
 * a page of its own.
 */
function photographer(browser: Browser) {
  const known = new Map<string, Promise<Buffer>>()
  const photograph = async (drawing: string) => {
    const page = await browser.newPage()
    await page.setContent(drawing)
    const photo = await page.locator('svg').screenshot({ type: 'jpeg' })
    await page.close()
    return photo
  }
  return (drawing: string) => {
    const photo = known.get(drawing) ?? photograph(drawing)
    known.set(drawing, photo)
    return photo
  }
}

function median(values: number[]) {
  const sorted = [...values].sort((a, b) => a - b)
  return (sorted[(sorted.length - 1) >> 1]! + sorted[sorted.length >> 1]!) / 2
}

interface TraceEvent {
  name: string
  pid: number
  tid: number
  /** When it began, its time and the processor's part of that, in µs. */
  ts: number
  dur?: number
  tdur?: number
  args: { data?: { url?: string } }
}

/**
 * The browser's own record of a visit. The page is opened past Playwright, which sets up something in
 * each new frame: that would be counted, too.
 */
async function visitTo(browser: Browser, world: World, url: string): Promise<Visit> {
  const devTools = await browser.newBrowserCDPSession()
  const events: TraceEvent[] = []
  devTools.on('Tracing.dataCollected', ({ value }) =>
    events.push(...(value as object[] as TraceEvent[])),
  )
  const traceConfig = { includedCategories: ['devtools.timeline', 'loading', 'toplevel'] }
  await devTools.send('Tracing.start', { traceConfig })
  const { browserContextId } = await devTools.send('Target.createBrowserContext')
  const before = requestsOf(world)
  await devTools.send('Target.createTarget', { url, browserContextId, width: 390, height: 800 })
  // It has loaded when nobody is asked for anything any longer. The last panels come one by one for a while.
  const end = performance.now() + WATCHED
  for (let asked = before; asked === before || asked !== requestsOf(world); ) {
    if (performance.now() > end) break
    asked = requestsOf(world)
    await setTimeout(1000)
  }
  const isComplete = new Promise(resolve => devTools.once('Tracing.tracingComplete', resolve))
  await devTools.send('Tracing.end')
  await isComplete
  await devTools.send('Target.disposeBrowserContext', { browserContextId })
  await devTools.detach()

  const start = events.find(({ name, args }) => name === 'CommitLoad' && args.data?.url === url)!
  const own = events.filter(
    ({ pid, tid, ts }) => [pid, tid].join() === [start.pid, start.tid].join() && ts > start.ts,
  )
  const paint = own.find(({ name }) => name === 'firstContentfulPaint')!
  const tasks = own.filter(({ name }) => name.endsWith('RunTask'))
  const times = (some: TraceEvent[]) => some.map(({ tdur = 0 }) => tdur / 1000)
  const early = times(tasks.filter(({ ts }) => ts < paint.ts))
  return { paint: early.reduce((sum, time) => sum + time, 0), longest: Math.max(...times(tasks)) }
}

function requestsOf({ site, widgets, backend }: World) {
  return site.requests.length + widgets.requests.length + backend.requests.length
}

/** From the page's start to the first bottle in the shop, and what was asked for until then. */
export async function toFirstProduct(browser: Browser, world: World) {
  const address = await ownSite(world, '/shop/')
  const visits: { ms: number; requests: number }[] = []
  for (let visit = 0; visit < VISITS; visit++) {
    const context = await browser.newContext()
    const page = await context.newPage()
    const asked = () => world.widgets.requests.length + world.backend.requests.length
    const before = asked()
    const start = performance.now()
    const shown = firstProduct(page)
    await page.goto(address, { waitUntil: 'commit' })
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
  // In every frame: a locator looks only twice a second after a while.
  await shop.waitForFunction("document.querySelector('.pm-product-wrapper')")
}

/** A site of its own, as merchants' are: windows of one site share a process. */
async function ownSite(world: World, page: string) {
  const address = new URL(page, world.site.origin)
  address.hostname = 'localhost'
  await world.listSite(address.origin)
  return address.href
}

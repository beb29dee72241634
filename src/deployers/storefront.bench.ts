import { setTimeout } from 'node:timers/promises'
import { type Browser, chromium, type Frame, type Page } from 'playwright-core'
import { ensureBrowser } from '../../scripts/browser'
import type { World } from '../../stand-ins/world'

const VISITS = 5
const PAIRS = 7
/** A visit is watched for no longer than this, in ms. */
const WATCHED = 5000
/** What takes so long here keeps a phone, four times as slow, from answering for 50 ms: that is noticed. */
const NOTICED = 12.5

/** What the merchant's own page takes of the processor's time, in ms. */
interface Visit {
  /** Until it shows something. */
  paint: number
  /** For its longest task: so long it stands still. */
  longest: number
  /** By what all its tasks take longer than is noticed. */
  held: number
}

/**
 * What a part of ours costs the merchant's page that it stands in: the same page with and without our
 * script, in turn. Our frames come from another site, so browsers run them beside the page.
 */
export async function besideUs(world: World, page: string) {
  const browser = await chromium.launch({ executablePath: ensureBrowser() })
  const shop = await ownSite(world, page)
  world.backend.photographer = photographer(browser)
  // The first one has its photographs taken.
  await visitTo(browser, world, shop)
  const visits = await traced(browser, shop, async () => {
    for (let pair = 0; pair < PAIRS; pair++) {
      await visitTo(browser, world, shop)
      const scripts = world.widgets.folders.splice(0)
      await visitTo(browser, world, shop)
      world.widgets.folders.push(...scripts)
    }
  })
  world.backend.photographer = undefined
  await browser.close()
  const middle = (what: keyof Visit, isAlone: boolean) => {
    const known = visits.filter((visit, at) => visit && Boolean(at % 2) === isAlone)
    return mean(known.map(visit => visit![what]))
  }
  const compare = (what: keyof Visit) => ({
    withUs: middle(what, false),
    alone: middle(what, true),
  })
  return { paint: compare('paint'), longest: compare('longest'), held: compare('held') }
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

/** Of those without the least and the most: browsers lay out a page in one piece or in several, by chance. */
function mean(values: number[]) {
  const usual = [...values].sort((a, b) => a - b).slice(1, -1)
  return usual.reduce((sum, value) => sum + value, 0) / usual.length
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

/** The browser's own record of some visits. It takes seconds to begin and end one. */
async function traced(browser: Browser, url: string, visit: () => Promise<void>) {
  const devTools = await browser.newBrowserCDPSession()
  const events: TraceEvent[] = []
  devTools.on('Tracing.dataCollected', ({ value }) => {
    for (const event of value as object[] as TraceEvent[])
      if (RECORDED.test(event.name)) events.push(event)
  })
  const traceConfig = {
    includedCategories: ['devtools.timeline', 'loading', 'toplevel'],
    // All processes write into it, and what has no room is lost.
    traceBufferSizeInKb: 1_000_000,
  }
  await devTools.send('Tracing.start', { traceConfig })
  await visit()
  const isComplete = new Promise(resolve => devTools.once('Tracing.tracingComplete', resolve))
  await devTools.send('Tracing.end')
  await isComplete
  return events
    .filter(({ name, args }) => name === 'CommitLoad' && args.data?.url === url)
    .sort((a, b) => a.ts - b.ts)
    .map(start => visitFrom(start, events))
}

const RECORDED = /^(CommitLoad|firstContentfulPaint|.*RunTask)$/

/** Each visit has a process of its own. On a very busy machine one may end before it has shown anything. */
function visitFrom(start: TraceEvent, events: TraceEvent[]): Visit | undefined {
  const own = events.filter(
    ({ pid, tid, ts }) => pid === start.pid && tid === start.tid && ts > start.ts,
  )
  const paint = own.find(({ name }) => name === 'firstContentfulPaint')
  if (!paint) return undefined
  const tasks = own.filter(({ name }) => name.endsWith('RunTask'))
  const times = tasks.map(({ tdur = 0 }) => tdur / 1000)
  const sum = (some: number[]) => some.reduce((sum, time) => sum + time, 0)
  return {
    paint: sum(times.filter((_, at) => tasks[at]!.ts < paint.ts)),
    longest: Math.max(...times),
    held: sum(times.map(time => Math.max(0, time - NOTICED))),
  }
}

/** Past Playwright, which sets up something in each new frame: that would be counted, too. */
async function visitTo(browser: Browser, world: World, url: string) {
  const devTools = await browser.newBrowserCDPSession()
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
  await devTools.send('Target.disposeBrowserContext', { browserContextId })
  await devTools.detach()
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

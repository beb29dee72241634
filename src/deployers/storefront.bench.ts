import { setTimeout } from 'node:timers/promises'
import { type Browser, chromium, type Frame, type Page } from 'playwright-core'
import { findOrInstallChromium } from '../../scripts/browser'
import type { StandInServers } from '../../stand-ins/servers'

/** How often `measureFirstProduct` opens the shop. */
const SHOP_VISITS = 5
/** `measureScriptCost` compares this many pairs of visits: one with our script, and one without. */
const VISIT_PAIRS = 7
/** The longest time for which a visit is measured, in ms. */
const MAX_VISIT_MS = 5000
/** A longer task is noticeable: on a phone, which is four times as slow, it blocks the page for over 50 ms. */
const NOTICEABLE_MS = 12.5

/** How much processor time a visit takes in the merchant's own page, in ms. */
interface VisitTimes {
  /** The processor's time until the page shows something. */
  firstPaintMs: number
  /** The time of the longest task, which blocks the page. */
  longestTaskMs: number
  /** By how much tasks have exceeded `NOTICEABLE_MS`, added up. */
  blockedMs: number
}

/**
 * Measures what our script costs a merchant's page: the same page is opened with and without the script, in
 * turn. Our frames aren't measured, because browsers run frames of another site in a separate process.
 */
export async function measureScriptCost(servers: StandInServers, page: string) {
  const browser = await chromium.launch({ executablePath: findOrInstallChromium() })
  const address = await allowFramesOnLocalhost(servers, page)
  servers.backend.convertToJpeg = createPhotoConverter(browser)
  // The first visit isn't measured, because the simulated backend creates the products' photographs then.
  await visitPage(browser, servers, address)
  const visits = await measureVisits(browser, address, async () => {
    for (let pair = 0; pair < VISIT_PAIRS; pair++) {
      await visitPage(browser, servers, address)
      const scripts = servers.widgets.folders.splice(0)
      await visitPage(browser, servers, address)
      servers.widgets.folders.push(...scripts)
    }
  })
  servers.backend.convertToJpeg = undefined
  await browser.close()
  const average = (what: keyof VisitTimes, isWithoutUs: boolean) => {
    const measured = visits.filter((visit, index) => visit && Boolean(index % 2) === isWithoutUs)
    return trimmedMean(measured.map(visit => visit![what]))
  }
  const compare = (what: keyof VisitTimes) => ({
    withUs: average(what, false),
    alone: average(what, true),
  })
  return {
    firstPaintMs: compare('firstPaintMs'),
    longestTaskMs: compare('longestTaskMs'),
    blockedMs: compare('blockedMs'),
  }
}

/**
 * Creates a function that converts the simulated backend's SVG drawings to JPEG photographs, like those of
 * real stores. Drawing an SVG takes time in the page's process, and that time would be measured.
 */
function createPhotoConverter(browser: Browser) {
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

/**
 * The mean without the lowest and the highest value, which are often far off: by chance, browsers lay out a
 * page in one task or in several.
 */
function trimmedMean(values: number[]) {
  const usual = [...values].sort((a, b) => a - b).slice(1, -1)
  return usual.reduce((sum, value) => sum + value, 0) / usual.length
}

interface TraceEvent {
  name: string
  pid: number
  tid: number
  /** The start, in µs. */
  ts: number
  /** The processor time, in µs. */
  tdur?: number
  args: { data?: { url?: string } }
}

/**
 * Measures visits with the browser's own trace. There is one trace for all visits, because starting and
 * ending a trace takes seconds.
 */
async function measureVisits(browser: Browser, url: string, visitAll: () => Promise<void>) {
  const devTools = await browser.newBrowserCDPSession()
  const events: TraceEvent[] = []
  devTools.on('Tracing.dataCollected', ({ value }) => {
    for (const event of value as object[] as TraceEvent[])
      if (RECORDED_EVENTS_PATTERN.test(event.name)) events.push(event)
  })
  const traceConfig = {
    includedCategories: ['devtools.timeline', 'loading', 'toplevel'],
    // All processes write into this buffer. When it is full, further events are lost.
    traceBufferSizeInKb: 1_000_000,
  }
  await devTools.send('Tracing.start', { traceConfig })
  await visitAll()
  const isComplete = new Promise(resolve => devTools.once('Tracing.tracingComplete', resolve))
  await devTools.send('Tracing.end')
  await isComplete
  return events
    .filter(({ name, args }) => name === 'CommitLoad' && args.data?.url === url)
    .sort((a, b) => a.ts - b.ts)
    .map(start => measureVisit(start, events))
}

const RECORDED_EVENTS_PATTERN = /^(CommitLoad|firstContentfulPaint|.*RunTask)$/

/**
 * Measures one visit, which has its own process. Returns nothing if the visit ended before the page showed
 * something, as on a very busy machine.
 */
function measureVisit(start: TraceEvent, events: TraceEvent[]): VisitTimes | undefined {
  const own = events.filter(
    ({ pid, tid, ts }) => pid === start.pid && tid === start.tid && ts > start.ts,
  )
  const paint = own.find(({ name }) => name === 'firstContentfulPaint')
  if (!paint) return undefined
  const tasks = own.filter(({ name }) => name.endsWith('RunTask'))
  const times = tasks.map(({ tdur = 0 }) => tdur / 1000)
  const sum = (some: number[]) => some.reduce((sum, time) => sum + time, 0)
  return {
    firstPaintMs: sum(times.filter((_, at) => tasks[at]!.ts < paint.ts)),
    longestTaskMs: Math.max(...times),
    blockedMs: sum(times.map(time => Math.max(0, time - NOTICEABLE_MS))),
  }
}

/** Opens the page without Playwright, whose own scripts in each frame would be measured, too. */
async function visitPage(browser: Browser, servers: StandInServers, url: string) {
  const devTools = await browser.newBrowserCDPSession()
  const { browserContextId } = await devTools.send('Target.createBrowserContext')
  const before = countRequests(servers)
  await devTools.send('Target.createTarget', { url, browserContextId, width: 390, height: 800 })
  // The page has loaded when a second passes without requests: the shop's panels load one after another.
  const end = performance.now() + MAX_VISIT_MS
  for (let count = before; count === before || count !== countRequests(servers); ) {
    if (performance.now() > end) break
    count = countRequests(servers)
    await setTimeout(1000)
  }
  await devTools.send('Target.disposeBrowserContext', { browserContextId })
  await devTools.detach()
}

function countRequests({ site, widgets, backend }: StandInServers) {
  return site.requests.length + widgets.requests.length + backend.requests.length
}

/** Measures the time and the requests until the shop shows its first product. Returns the median visit. */
export async function measureFirstProduct(browser: Browser, servers: StandInServers) {
  const address = await allowFramesOnLocalhost(servers, '/shop/')
  const visits: { ms: number; requests: number }[] = []
  for (let visit = 0; visit < SHOP_VISITS; visit++) {
    const context = await browser.newContext()
    const page = await context.newPage()
    const countOurRequests = () => servers.widgets.requests.length + servers.backend.requests.length
    const before = countOurRequests()
    const start = performance.now()
    const productShown = waitForFirstProduct(page)
    await page.goto(address, { waitUntil: 'commit' })
    await productShown
    visits.push({ ms: performance.now() - start, requests: countOurRequests() - before })
    await context.close()
  }
  return visits.sort((a, b) => a.ms - b.ms)[SHOP_VISITS >> 1]!
}

/** Looks for the product in the shop's frame. Looking from the merchant's page would keep that page busy. */
async function waitForFirstProduct(page: Page) {
  const isShop = (frame: Frame) => frame.url().includes('/store_front/')
  const shop = await page.waitForEvent('framenavigated', isShop)
  // A locator checks the page less often than `waitForFunction`, so the measured time would be too long.
  await shop.waitForFunction("document.querySelector('.pm-product-wrapper')")
}

/**
 * Allows our frames on "localhost", and returns the page's address there. The frames are on "127.0.0.1": with
 * the same host name, browsers would run the page and our frames in one process, unlike on a real site.
 */
async function allowFramesOnLocalhost(servers: StandInServers, page: string) {
  const address = new URL(page, servers.site.origin)
  address.hostname = 'localhost'
  await servers.allowFramesOn(address.origin)
  return address.href
}

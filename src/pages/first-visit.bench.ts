import { readFile } from 'node:fs/promises'
import { gzipSync } from 'node:zlib'
import type { Browser, Page, Request } from 'playwright-core'
import type { StandInServers } from '../../stand-ins/servers'

/**
 * The delay of each answer in the simulated network. With a short delay, an answer could arrive just before an
 * unrelated request starts, and that request would count as having waited for the answer.
 */
const LATENCY_MS = 300

/** The requests without which the shop can't show its first product. */
const NEEDED_SHOP_REQUEST_PATTERN =
  /\/store_front\/|store_front(_bundle)?\.(js|css)|web_categories|merchants\/\w+\.json/
/** The requests without which the phone app can't show its first product. */
const NEEDED_APP_REQUEST_PATTERN = /store_mobile|libraries|app_data|app_categories/

export function measureFirstShopVisit(browser: Browser, servers: StandInServers) {
  return measureFirstVisit(
    browser,
    servers,
    `${servers.site.origin}/shop/`,
    NEEDED_SHOP_REQUEST_PATTERN,
  )
}

export function measureFirstAppVisit(browser: Browser, servers: StandInServers) {
  return measureFirstVisit(
    browser,
    servers,
    `${servers.widgets.origin}/store_mobile/`,
    NEEDED_APP_REQUEST_PATTERN,
  )
}

/**
 * Opens a page, and measures what delays its first product on a slow connection: the number of requests that
 * had to wait for each other (`consecutiveRequests`), and the compressed kB that we send.
 */
async function measureFirstVisit(
  browser: Browser,
  servers: StandInServers,
  address: string,
  needed: RegExp,
) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 } })
  const page = await context.newPage()
  const devTools = await context.newCDPSession(page)
  await devTools.send('Network.enable')
  await devTools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: LATENCY_MS,
    downloadThroughput: -1,
    uploadThroughput: -1,
  })
  // Requests of round 1 have waited for no answer, requests of round 2 for an answer of round 1, and so on.
  const rounds = new Map<Request, number>()
  const answered = new Set<Request>()
  const lastRoundOf = (requests: Iterable<Request>) =>
    Math.max(0, ...[...requests].map(request => rounds.get(request) ?? 0))
  page.on('request', request => rounds.set(request, 1 + lastRoundOf(answered)))
  page.on('requestfinished', request => {
    // Pictures don't count, because no request waits for them.
    if (request.resourceType() !== 'image') answered.add(request)
  })
  servers.widgets.requests.length = 0
  const before = servers.backend.requests.length
  await page.goto(address, { waitUntil: 'commit' })
  await waitForProduct(page)
  const consecutiveRequests = lastRoundOf(
    [...answered].filter(request => needed.test(request.url())),
  )
  const files = await Promise.all(servers.widgets.requests.map(compressedFileSize))
  const answers = servers.backend.requests.slice(before).map(({ answer }) => compressedSize(answer))
  await context.close()
  const size = [...files, ...answers].reduce((sum, size) => sum + size, 0)
  return { consecutiveRequests, kB: Math.round(size / 1000) }
}

async function waitForProduct(page: Page) {
  const isShown = async () => {
    const tiles = page.frames().map(frame => frame.locator('.pm-product-wrapper').first())
    return (await Promise.all(tiles.map(tile => tile.isVisible()))).includes(true)
  }
  // `isShown` throws an error if a frame is removed at the same moment.
  while (!(await isShown().catch(() => false))) await page.waitForTimeout(20)
}

async function compressedFileSize(path: string): Promise<number> {
  const file = path.endsWith('/') ? `${path}index.html` : path
  return readFile(`dist${file}`).then(
    content => gzipSync(content, { level: 9 }).length,
    () => 0,
  )
}

function compressedSize(answer: unknown): number {
  return answer === undefined ? 0 : gzipSync(JSON.stringify(answer)).length
}

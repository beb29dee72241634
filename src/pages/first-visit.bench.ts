import { readFile } from 'node:fs/promises'
import { gzipSync } from 'node:zlib'
import type { Browser, Page, Request } from 'playwright-core'
import type { StandInServers } from '../../stand-ins/servers'

/**
 * How long the simulated network delays each answer. The delay is so long that requests which start together
 * also get their answers together. So the shopper waits only once for all of them.
 */
const LATENCY_MS = 300

/** The requests that are needed to show the first product. Others, like the cart's page, delay nothing. */
const SHOP_REQUESTS =
  /\/store_front\/|store_front(_bundle)?\.(js|css)|web_categories|merchants\/\w+\.json/
const APP_REQUESTS = /store_mobile|libraries|app_data|app_categories/

export function measureFirstShopVisit(browser: Browser, servers: StandInServers) {
  return measureFirstVisit(browser, servers, `${servers.site.origin}/shop/`, SHOP_REQUESTS)
}

export function measureFirstAppVisit(browser: Browser, servers: StandInServers) {
  return measureFirstVisit(
    browser,
    servers,
    `${servers.widgets.origin}/store_mobile/`,
    APP_REQUESTS,
  )
}

/**
 * Measures what a shopper on a slow connection waits for until the first product shows: how many requests
 * follow each other (`consecutiveRequests`), and how many compressed kB we send. Neither depends on the speed
 * of the machine.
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
  // 1 for a request that waited for no answer, 2 for one that waited for the answer to such a request, …
  const positions = new Map<Request, number>()
  const answered = new Set<Request>()
  const highestPosition = (requests: Iterable<Request>) =>
    Math.max(0, ...[...requests].map(request => positions.get(request) ?? 0))
  page.on('request', request => positions.set(request, 1 + highestPosition(answered)))
  page.on('requestfinished', request => {
    // No request waits for a picture.
    if (request.resourceType() !== 'image') answered.add(request)
  })
  servers.widgets.requests.length = 0
  const before = servers.backend.requests.length
  await page.goto(address, { waitUntil: 'commit' })
  await waitForProduct(page)
  const consecutiveRequests = highestPosition(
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
  // The check fails if a frame is removed at the same moment.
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

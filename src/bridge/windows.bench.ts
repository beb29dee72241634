import type { Browser, Page } from 'playwright-core'
import type { StandInServers } from '../../stand-ins/servers'

/**
 * Measures how many times slower our calls between frames are than plain messages. A call and its answer go
 * through the merchant's page, so they are compared with four plain messages: two there, two back.
 */
export async function measureCallOverhead(browser: Browser, servers: StandInServers) {
  return withPage(browser, async page => {
    // On a real merchant's page, our frames run in another process. Browsers do that only for another site.
    servers.site.origin = servers.site.origin.replace('127.0.0.1', 'localhost')
    await servers.allowFramesOn(servers.site.origin)
    await page.goto(`${servers.site.origin}/windows.html`)
    await page.frameLocator('#first').locator('#store:not(:empty)').waitFor()
    const frameOf = (name: string) => page.frames().find(frame => frame.url().includes(name))

    await frameOf('widget_iframe')?.evaluate(`addEventListener('message', ({ data }) => {
      if (data.plain) parent.postMessage({ plain: 'back' }, '*')
    })`)
    await page.evaluate(`addEventListener('message', ({ data }) => {
      const [sdkFrame, widget] = pellmoraWidget.iframes
      if (data.plain) (data.plain === 'back' ? widget : sdkFrame).postMessage(data, '*')
    })`)
    return frameOf('shelf_note')!.evaluate<number>(OVERHEAD_SCRIPT)
  })
}

/**
 * Runs in a widget's frame, and compares the time of a call with the time of plain messages. Each measurement
 * covers 20 calls, because the browser's clock isn't exact enough for a single call.
 */
const OVERHEAD_SCRIPT = `(async () => {
  let arrived
  addEventListener('message', ({ data }) => data.plain && arrived())
  const plain = () => new Promise(resolve => {
    arrived = resolve
    parent.postMessage({ plain: 'there' }, '*')
  })
  const call = () => pellmoraWidget.utils.remote_function.call('SDK_getApiHost')
  const time = async work => {
    const start = performance.now()
    for (let times = 0; times < 20; times++) await work()
    return performance.now() - start
  }
  const ratios = []
  for (let round = 0; round < 31; round++) ratios.push((await time(call)) / (await time(plain)))
  return ratios.sort((a, b) => a - b)[15]
})()`

/**
 * Measures how long our SDK needs to start on a merchant's page, and how many requests it sends. Returns the
 * median of several visits.
 */
export async function measureStartUp(browser: Browser, servers: StandInServers) {
  const starts: { ms: number; requests: number }[] = []
  for (let visit = 0; visit < 7; visit++) {
    const count = () => servers.widgets.requests.length + servers.backend.requests.length
    const before = count()
    const ms = await withPage(browser, async page => {
      await page.addInitScript(`addEventListener('PM_pellmoraWidgetReady', () => {
        took = Date.now() - pellmoraWidget.startUpTime
      })`)
      await page.goto(`${servers.site.origin}/windows.html`, { waitUntil: 'commit' })
      const took = await page.waitForFunction('globalThis.took')
      return (await took.jsonValue()) as number
    })
    starts.push({ ms, requests: count() - before })
  }
  return starts.sort((a, b) => a.ms - b.ms)[3]!
}

async function withPage<Result>(browser: Browser, work: (page: Page) => Promise<Result>) {
  const context = await browser.newContext()
  try {
    return await work(await context.newPage())
  } finally {
    await context.close()
  }
}

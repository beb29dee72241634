import type { Browser, Page } from 'playwright-core'
import type { StandInServers } from '../../stand-ins/servers'

/**
 * Measures a call from a widget's frame to the SDK frame. The merchant's page passes on the call and its
 * answer. Returns how many times longer this takes than four plain messages between the same windows.
 */
export async function measureCallOverhead(browser: Browser, servers: StandInServers) {
  return withPage(browser, async page => {
    // The page must be on another site than the widget host: windows of one site share a process.
    servers.site.origin = servers.site.origin.replace('127.0.0.1', 'localhost')
    await servers.allowSite(servers.site.origin)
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
 * A script for the widget's frame. It compares the time of a call with the time of plain messages. The
 * browser's clock is coarse, so each measurement covers 20 calls.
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
 * Measures the time from the loader's start until the merchant's page can place widgets, and counts the
 * requests until then. Returns the median visit.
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

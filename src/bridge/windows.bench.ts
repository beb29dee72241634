import type { Browser, Page } from 'playwright-core'
import type { World } from '../../stand-ins/world'

/**
 * A widget's frame asks the SDK frame something, through the merchant's page and back: its time as a
 * ratio to four bare messages between the same windows.
 */
export async function relayRatio(browser: Browser, world: World) {
  return withPage(browser, async page => {
    // A site of its own, as merchants' are: windows of one site would share a process.
    world.site.origin = world.site.origin.replace('127.0.0.1', 'localhost')
    await world.listSite(world.site.origin)
    await page.goto(`${world.site.origin}/windows.html`)
    await page.frameLocator('#first').locator('#store:not(:empty)').waitFor()
    const frameOf = (name: string) => page.frames().find(frame => frame.url().includes(name))

    await frameOf('widget_iframe')?.evaluate(`addEventListener('message', ({ data }) => {
      if (data.bare) parent.postMessage({ bare: 'back' }, '*')
    })`)
    await page.evaluate(`addEventListener('message', ({ data }) => {
      const [sdkFrame, widget] = pellmoraWidget.iframes
      if (data.bare) (data.bare === 'back' ? widget : sdkFrame).postMessage(data, '*')
    })`)
    return frameOf('shelf_note')!.evaluate<number>(COMPARE)
  })
}

/** Runs in the widget's frame. The clock is coarse, so it is read once for many calls. */
const COMPARE = `(async () => {
  let arrived
  addEventListener('message', ({ data }) => data.bare && arrived())
  const bare = () => new Promise(resolve => {
    arrived = resolve
    parent.postMessage({ bare: 'there' }, '*')
  })
  const call = () => pellmoraWidget.utils.remote_function.call('SDK_getApiHost')
  const time = async work => {
    const start = performance.now()
    for (let times = 0; times < 20; times++) await work()
    return performance.now() - start
  }
  const ratios = []
  for (let round = 0; round < 31; round++) ratios.push((await time(call)) / (await time(bare)))
  return ratios.sort((a, b) => a - b)[15]
})()`

/** From the loader's start to the merchant's own: median milliseconds, and requests until then. */
export async function startUp(browser: Browser, world: World) {
  const starts: { ms: number; requests: number }[] = []
  for (let visit = 0; visit < 7; visit++) {
    const count = () => world.widgets.requests.length + world.backend.requests.length
    const before = count()
    const ms = await withPage(browser, async page => {
      await page.addInitScript(`addEventListener('PM_pellmoraWidgetReady', () => {
        took = Date.now() - pellmoraWidget.startUpTime
      })`)
      await page.goto(`${world.site.origin}/windows.html`, { waitUntil: 'commit' })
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

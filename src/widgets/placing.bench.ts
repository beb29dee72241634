import type { Browser, Page } from 'playwright-core'
import type { World } from '../../stand-ins/world'

/**
 * From placing the age check on a merchant's page to the question that can be seen: median
 * milliseconds and requests, and what a second frame on the same page still asks the network for.
 */
export async function placing(browser: Browser, world: World) {
  const visits: { ms: number; requests: number; again: string[] }[] = []
  for (let visit = 0; visit < 11; visit++) {
    const context = await browser.newContext()
    const page = await context.newPage()
    await page.goto(world.site.origin)
    await page.setContent(`<!doctype html><title>A shop</title><body>
      <script src="${world.widgets.origin}/pellmora-widget-bundle.js"></script>
      <script>addEventListener('PM_pellmoraWidgetReady', () => { isReady = true })</script>`)
    await page.waitForFunction('globalThis.isReady')

    const asked = () => world.widgets.requests.length + world.backend.requests.length
    const before = asked()
    const ms = await place(page, 'first')
    const first = world.widgets.requests.length
    const requests = asked() - before
    await place(page, 'second')
    visits.push({ ms, requests, again: world.widgets.requests.slice(first) })
    await context.close()
  }
  return visits.sort((a, b) => a.ms - b.ms)[5]!
}

async function place(page: Page, id: string) {
  const start = performance.now()
  await page.evaluate(`{
    const place = document.body.appendChild(document.createElement('div'))
    place.id = '${id}'
    new pellmoraWidget.AgeVerificationWidget(place, { webId: 'tarrow-finch' })
  }`)
  await page
    .frameLocator(`#${id} iframe`)
    .getByRole('button', { name: /yes|confirm/i })
    .waitFor()
  return performance.now() - start
}

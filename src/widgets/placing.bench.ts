import type { Browser, Page } from 'playwright-core'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import type { StandInServers } from '../../stand-ins/servers'

/**
 * For each widget, the script that places it on a merchant's page, and the button that shows that it can be
 * used.
 */
export const MEASURED_WIDGETS = {
  ageCheck: {
    script: "new pellmoraWidget.AgeVerificationWidget(place, { webId: 'tarrow-finch' })",
    button: /yes|confirm/i,
  },
  account: {
    script: `const account = new pellmoraWidget.CustomerProfileWidget(place, {}, () => {
      account.setMerchant('${PROVIDENCE_ID}')
      account.loadFromCookie()
    })`,
    button: 'Continue with Email',
  },
}
type MeasuredWidget = (typeof MEASURED_WIDGETS)[keyof typeof MEASURED_WIDGETS]

/**
 * Measures how long it takes from placing a widget until its first button can be pressed, and how many requests
 * that needs. Opens seven new pages, and returns the measurements of the one with the median time.
 */
export async function measurePlacing(
  browser: Browser,
  servers: StandInServers,
  widget: MeasuredWidget,
) {
  /** `secondWidgetRequests` are those for another widget of the same kind on the same page. */
  const measurements: { ms: number; requests: number; secondWidgetRequests: string[] }[] = []
  for (let index = 0; index < 7; index++) {
    const context = await browser.newContext()
    const page = await context.newPage()
    await page.goto(servers.site.origin)
    await page.setContent(`<!doctype html><title>A shop</title><body>
      <script src="${servers.widgets.origin}/pellmora-widget-bundle.js"></script>
      <script>addEventListener('PM_pellmoraWidgetReady', () => { isReady = true })</script>`)
    await page.waitForFunction('globalThis.isReady')

    const countRequests = () => servers.widgets.requests.length + servers.backend.requests.length
    const requestsBefore = countRequests()
    const ms = await placeAndMeasure(page, 'first', widget)
    const first = servers.widgets.requests.length
    const requests = countRequests() - requestsBefore
    await placeAndMeasure(page, 'second', widget)
    measurements.push({ ms, requests, secondWidgetRequests: servers.widgets.requests.slice(first) })
    await context.close()
  }
  return measurements.sort((a, b) => a.ms - b.ms)[3]!
}

/** Returns after how many ms the widget's first button can be pressed. */
async function placeAndMeasure(page: Page, id: string, { script, button }: MeasuredWidget) {
  const start = performance.now()
  await page.evaluate(`{
    const place = document.body.appendChild(document.createElement('div'))
    place.id = '${id}'
    ${script}
  }`)
  await page.frameLocator(`#${id} iframe`).getByRole('button', { name: button }).waitFor()
  return performance.now() - start
}

import type { Browser, ViewportSize } from 'playwright-core'

/** So long a frame keeps its height once all of its page has come, in ms. */
const QUIET = 2000

/** How far a merchant's page moves by itself until all of it has come, as browsers score it. */
export async function shiftOf(
  browser: Browser,
  address: string,
  viewport: ViewportSize,
  ownSheet = '',
): Promise<number> {
  const page = await browser.newPage({ viewport })
  await page.route('**/shop.css', async route => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()) + ownSheet })
  })
  await page.goto(address)
  await page.waitForFunction(isSettled, undefined, { polling: QUIET })
  const shift = await page.evaluate(
    () =>
      new Promise<number>(resolve => {
        new PerformanceObserver(list => {
          const shifts = list.getEntries() as unknown as { value: number }[]
          resolve(shifts.reduce((sum, { value }) => sum + value, 0))
        }).observe({ type: 'layout-shift', buffered: true })
        // A page that never moved has nothing to tell.
        setTimeout(() => resolve(0), 500)
      }),
  )
  await page.close()
  return shift
}

/** Runs in the page: whether our element there is as high as the last time. */
function isSettled() {
  const { style, dataset } = document.querySelector<HTMLElement>('.room')!
  const before = dataset.height
  dataset.height = style.height
  return style.height !== '' && style.height === before
}

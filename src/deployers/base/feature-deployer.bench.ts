import type { Browser, ViewportSize } from 'playwright-core'

/** A widget has loaded when two checks, this long apart, find the same height. */
const HEIGHT_CHECK_INTERVAL_MS = 2000

/**
 * Measures how much the content of a merchant's page jumps while the page loads, as Cumulative Layout Shift:
 * 0 is best, and more than 0.1 is bad.
 */
export async function measureLayoutShift(
  browser: Browser,
  address: string,
  viewport: ViewportSize,
  extraStyles = '',
): Promise<number> {
  const page = await browser.newPage({ viewport })
  await page.route('**/shop.css', async route => {
    const response = await route.fetch()
    await route.fulfill({ response, body: (await response.text()) + extraStyles })
  })
  await page.goto(address)
  await page.waitForFunction(hasHeightSettled, undefined, {
    polling: HEIGHT_CHECK_INTERVAL_MS,
  })
  const shift = await page.evaluate(
    () =>
      new Promise<number>(resolve => {
        new PerformanceObserver(list => {
          const shifts = list.getEntries() as unknown as { value: number }[]
          resolve(shifts.reduce((sum, { value }) => sum + value, 0))
        }).observe({ type: 'layout-shift', buffered: true })
        // Without any layout shift, the observer is never called.
        setTimeout(() => resolve(0), 500)
      }),
  )
  await page.close()
  return shift
}

/**
 * Runs in the merchant's page. Returns whether our widget's element is as high as at the last call, and keeps
 * the height for the next call.
 */
function hasHeightSettled() {
  const { style, dataset } = document.querySelector<HTMLElement>('.room')!
  const before = dataset.height
  dataset.height = style.height
  return style.height !== '' && style.height === before
}

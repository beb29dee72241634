import type { Browser, ViewportSize } from 'playwright-core'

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
  await page.goto(address, { waitUntil: 'networkidle' })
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

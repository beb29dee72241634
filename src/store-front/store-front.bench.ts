import type { Browser, Frame, Page } from 'playwright-core'
import type { World } from '../../stand-ins/world'

const TAPS = 9

/** A shopper's first minute in the store front of a merchant's page. */
export async function firstMinute(browser: Browser, world: World) {
  const context = await browser.newContext({ viewport: { width: 1200, height: 900 } })
  const page = await context.newPage()
  const shifts: number[] = []
  for (const query of ['', '?category=wine'])
    shifts.push(await shiftOf(await openShop(page, `${world.site.origin}/shop/${query}`)))
  const shop = page.frame({ url: /store_front/ })!
  const frames: number[] = []
  for (let tap = 0; tap < TAPS; tap++) {
    // At any moment of a frame.
    await page.waitForTimeout(500 + tap * 3)
    frames.push(await shop.evaluate(framesOfTap))
    await page.waitForURL(/product-id/)
    await page.goBack()
    await shop.locator('.pm-product-wrapper').first().waitFor()
  }
  await context.close()
  return {
    shift: Math.max(...shifts),
    frames: frames.sort((a, b) => a - b)[TAPS >> 1]!,
  }
}

async function openShop(page: Page, address: string): Promise<Frame> {
  await page.goto(address)
  await page
    .frameLocator('#pellmora-store-front-iframe')
    .locator('.pm-product-wrapper')
    .first()
    .waitFor()
  const shop = page.frame({ url: /store_front/ })!
  await shop.waitForFunction(() => [...document.images].every(({ complete }) => complete))
  await page.waitForTimeout(1000)
  return shop
}

/** How far things moved by themselves, as browsers score it. */
function shiftOf(shop: Frame): Promise<number> {
  return shop.evaluate(
    () =>
      new Promise<number>(resolve => {
        new PerformanceObserver(list => {
          const shifts = list.getEntries() as unknown as { value: number }[]
          resolve(shifts.reduce((sum, { value }) => sum + value, 0))
        }).observe({ type: 'layout-shift', buffered: true })
        setTimeout(() => resolve(0), 500)
      }),
  )
}

/**
 * Runs in the frame: how many of the browser's frames begin before the tapped product's page is
 * drawn. The last of them draws it, and takes what its markup takes.
 */
async function framesOfTap() {
  let frames = 0
  const page = document.getElementById('pm-store-front')!
  document.querySelector<HTMLElement>('.pm-product-wrapper')?.click()
  while (!page.querySelector('.product-view')) {
    await new Promise(requestAnimationFrame)
    frames++
  }
  return frames - 1
}

import type { Browser, Frame, Page } from 'playwright-core'
import type { StandInServers } from '../../stand-ins/servers'

const TAP_COUNT = 7

/**
 * Measures how much the store front moves while it loads, and how many animation frames a tap on a product
 * takes.
 */
export async function measureShiftsAndTapSpeed(browser: Browser, servers: StandInServers) {
  const context = await browser.newContext({ viewport: { width: 1200, height: 900 } })
  const page = await context.newPage()
  const shifts: number[] = []
  for (const query of ['', '?category=wine'])
    shifts.push(
      await measureLayoutShift(await openShop(page, `${servers.site.origin}/shop/${query}`)),
    )
  const productShifts = [
    await measureLayoutShift(
      await openShop(page, `${servers.site.origin}/shop/?product-id=delorvaux-brut`),
    ),
    await measureShiftAfterTap(await openShop(page, `${servers.site.origin}/shop/?category=wine`)),
  ]
  const shop = await openShop(page, `${servers.site.origin}/shop/?category=wine`)
  const frames: number[] = []
  for (let tap = 0; tap < TAP_COUNT; tap++) {
    // The waits differ, so that the taps come at different moments of an animation frame.
    await page.waitForTimeout(500 + tap * 3)
    frames.push(await shop.evaluate(tapAndCountFrames))
    await page.waitForURL(/product-id/)
    await page.goBack()
    await shop.locator('.pm-product-wrapper').first().waitFor()
  }
  await context.close()
  return {
    shift: Math.max(...shifts),
    productShift: Math.max(...productShifts),
    frames: frames.sort((a, b) => a - b)[TAP_COUNT >> 1]!,
  }
}

/** How far the lower edge of "Add To Cart" is from the top of the window, in px, on a bottle's page. */
export async function measureAddToCartPosition(
  browser: Browser,
  servers: StandInServers,
  bottle: string,
  viewport: { width: number; height: number },
): Promise<number> {
  const context = await browser.newContext({ viewport })
  const page = await context.newPage()
  await page.goto(`${servers.site.origin}/shop/?product-id=${bottle}`)
  const shop = page.frameLocator('#pellmora-store-front-iframe')
  const button = shop.locator('.product-view [data-hook="add-to-cart-button"]').first()
  await button.waitFor()
  await waitUntilLoaded(page.frame({ url: /store_front/ })!)
  const { y, height } = (await button.boundingBox())!
  await context.close()
  return Math.round(y + height)
}

async function openShop(page: Page, address: string): Promise<Frame> {
  await page.goto(address)
  await page
    .frameLocator('#pellmora-store-front-iframe')
    .locator('.pm-product-wrapper')
    .first()
    .waitFor()
  const shop = page.frame({ url: /store_front/ })!
  await waitUntilLoaded(shop)
  return shop
}

async function waitUntilLoaded(shop: Frame) {
  await shop.waitForFunction(() => [...document.images].every(({ complete }) => complete))
  await shop.waitForTimeout(1000)
}

/** The browser's layout shift score: how much the page has moved by itself after the time `since`, in ms. */
function measureLayoutShift(shop: Frame, since = 0): Promise<number> {
  return shop.evaluate(
    since =>
      new Promise<number>(resolve => {
        new PerformanceObserver(list => {
          const shifts = list.getEntries() as unknown as { value: number; startTime: number }[]
          const later = shifts.filter(({ startTime }) => startTime > since)
          resolve(later.reduce((sum, { value }) => sum + value, 0))
        }).observe({ type: 'layout-shift', buffered: true })
        setTimeout(() => resolve(0), 500)
      }),
    since,
  )
}

/** Layout shift score from a tap on a tile until the product's page has loaded. */
async function measureShiftAfterTap(shop: Frame): Promise<number> {
  const tappedAt = await shop.evaluate(() => performance.now())
  await shop.locator('.pm-product-wrapper').first().dispatchEvent('click')
  await shop.locator('.product-view .pm-product-wrapper').first().waitFor()
  await waitUntilLoaded(shop)
  return measureLayoutShift(shop, tappedAt)
}

/** Counts the animation frames from a tap on a tile until the product is drawn. Runs in the store front. */
async function tapAndCountFrames() {
  let frames = 0
  const page = document.getElementById('pm-store-front')!
  document.querySelector<HTMLElement>('.pm-product-wrapper')?.click()
  while (!page.querySelector('.product-view')) {
    await new Promise(requestAnimationFrame)
    frames++
  }
  return frames - 1
}

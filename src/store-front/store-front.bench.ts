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
  const beyond: number[] = []
  for (let tap = 0; tap < TAPS; tap++) {
    beyond.push((await shop.evaluate(timeTap)) as number)
    await page.goBack()
    await shop.locator('.pm-product-wrapper').first().waitFor()
  }
  await context.close()
  return {
    shift: Math.max(...shifts),
    /** Milliseconds from a tap to the product's page, without those that its markup alone takes. */
    beyond: beyond.sort((a, b) => a - b)[TAPS >> 1]!,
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

/** Runs in the frame. */
async function timeTap() {
  const page = document.getElementById('pm-store-front')!
  const began = performance.now()
  document.querySelector<HTMLElement>('.pm-product-wrapper')?.click()
  while (!page.querySelector('.product-view')) await new Promise(resolve => setTimeout(resolve))
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  const tapped = performance.now() - began

  // The same once more, with elements that do nothing.
  const markup = page.innerHTML.replaceAll('pm-elements.', 'drawn-elements.')
  const bare = page.cloneNode() as HTMLElement
  page.hidden = true
  const beganBare = performance.now()
  bare.innerHTML = markup
  page.after(bare)
  await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
  const plain = performance.now() - beganBare
  bare.remove()
  page.hidden = false
  return tapped - plain
}

/*
 * Opens pages of the example site and measures the layout shift of each one twice: at phone size,
 * printed page by page, and at desktop size with a style that takes away the reserved room. Of the
 * desktop values only the largest is printed, after the loop.
 */
import { chromium } from 'playwright-core'
import { measureLayoutShift } from '../../src/deployers/base/feature-deployer.bench'
import { startServers } from '../../stand-ins/servers'
import { findOrInstallChromium } from '../browser'
import type { BenchResultStream } from './result'

const PAGES = {
  events: 'events',
  'past orders': 'orders',
  'gift cards': 'gift-cards',
  'wine clubs': 'join',
}
const PHONE = { width: 390, height: 844 }
const DESKTOP = { width: 1200, height: 800 }
const LIMIT = 'at most 0.05'

/** Measures how far the content below our frames on merchants' pages moves while a frame grows. */
export async function* measureLayoutShifts(): BenchResultStream {
  const browser = await chromium.launch({ executablePath: findOrInstallChromium() })
  const servers = await startServers()
  const withoutRoom: number[] = []
  for (const [what, name] of Object.entries(PAGES)) {
    const address = `${servers.site.origin}/shop/${name}.html`
    const shift = await measureLayoutShift(browser, address, PHONE)
    yield {
      title: `layout shift of a site’s page for ${what}`,
      measured: shift.toFixed(3),
      limit: LIMIT,
    }
    // These values are only collected here. With shifts of 0.01, 0.04, 0.02 and 0.03, the line
    // after the loop shows `0.040`.
    withoutRoom.push(await measureLayoutShift(browser, address, DESKTOP, '.room { min-height: 0 }'))
  }
  yield {
    title: 'the largest of them on a desktop, if the site leaves no room for our frame',
    measured: Math.max(...withoutRoom).toFixed(3),
    limit: LIMIT,
  }
  await servers.close()
  await browser.close()
}

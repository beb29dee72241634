import { chromium } from 'playwright-core'
import { besideUs } from '../../src/deployers/storefront.bench'
import { openWorld } from '../../stand-ins/world'
import { ensureBrowser } from '../browser'
import { type Rows, ratio } from './row'

const PAGES = {
  'a page with a shop': '/shop/',
  'a page with a shelf as a part of it': '/shop/shelf.html',
  'a page with a club as a part of it': '/shop/club.html?club-id=everyday-four',
}

/** Merchants' pages must not get slower by us. */
export async function* besideMerchants(): Rows {
  const browser = await chromium.launch({ executablePath: ensureBrowser() })
  const world = await openWorld()
  for (const [what, page] of Object.entries(PAGES)) {
    const beside = await besideUs(browser, world, page)
    yield {
      what: `the processor’s time before the first paint of ${what}, as a ratio to the page alone`,
      measured: ratio(beside.paint),
      wanted: 'at most 1.1',
    }
    yield {
      what: 'its longest task, likewise',
      measured: ratio(beside.longest),
      wanted: 'at most 1.1',
    }
  }
  await world.close()
  await browser.close()
}

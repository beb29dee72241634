import path from 'node:path'
import { type Browser, chromium } from 'playwright-core'
import { toFirstShelf } from '../src/app/phone/start.bench'
import { proceeding } from '../src/app/proceeding.bench'
import { relayRatio, startUp } from '../src/bridge/windows.bench'
import * as encode from '../src/client/encode.bench'
import { besideUs, toFirstProduct } from '../src/deployers/storefront.bench'
import { previewsOfTenLetters } from '../src/elements/catalogue/typing.bench'
import { toTicketPrices } from '../src/events/tickets.bench'
import * as cart from '../src/models/cart.bench'
import { firstMinute } from '../src/store-front/store-front.bench'
import { movedMap } from '../src/stores/locator/locator.bench'
import { PLACED, placing } from '../src/widgets/placing.bench'
import { openWorld } from '../stand-ins/world'
import { badDays } from './bench/bad-days'
import type { Timers } from './bench/redraw-page'
import type { Row } from './bench/row'
import { sizes } from './bench/sizes'
import { ensureBrowser } from './browser'
import { scriptText } from './script-text'
import './build-world'

/** Merchants' pages that we must not slow down. */
const WITH_US = {
  'a page with a shop': '/shop/',
  'a page with a shelf as a part of it': '/shop/shelf.html',
  'a page with a club as a part of it': '/shop/club.html?club-id=everyday-four',
}

const rows: Row[] = await sizes()
rows.push({ what: encode.name, measured: ratio(await encode.default()), wanted: 'at most 3' })
rows.push({ what: cart.name, measured: ratio(await cart.default()), wanted: 'at most 10' })
rows.push(...(await badDays()))

const browser = await chromium.launch({ executablePath: ensureBrowser() })
await measureRedraw(browser)
await measureWindows(browser)
await browser.close()

const widths = [0, 1, 2].map(column =>
  Math.max(...rows.map(row => [row.what, row.measured, row.wanted ?? ''][column]!.length)),
)
for (const { what, measured, wanted = '' } of rows)
  console.log(`${what.padEnd(widths[0]!)}  ${measured.padStart(widths[1]!)}  ${wanted}`)

async function measureRedraw(browser: Browser) {
  const page = await browser.newPage()
  await page.addScriptTag({
    content: await scriptText(path.resolve('scripts/bench/redraw-page.ts')),
  })
  const [tiles, list, elements] = await page.evaluate(async () => {
    const { timeTiles, timeList, timeElements } = globalThis as unknown as Timers
    return [await timeTiles(), await timeList(), await timeElements()] as const
  })
  rows.push(
    {
      what: `500 tiles redrawn (${tiles.refreshed.toFixed(1)} ms), as a ratio to Preact alone`,
      measured: ratio(tiles.refreshed / tiles.plain),
      wanted: 'close to 1',
    },
    {
      what: `a search with 36 products redrawn (${list.refreshed.toFixed(1)} ms), likewise`,
      measured: ratio(list.refreshed / list.plain),
      wanted: 'at most 1.2',
    },
    {
      what: `100 tiles drawn as elements (${elements.ms.toFixed(1)} ms), likewise`,
      measured: ratio(elements.first),
      wanted: 'at most 1.5',
    },
    {
      what: 'the same with another bottle in the cart',
      measured: ratio(elements.changed),
      wanted: 'at most 1.5',
    },
  )
}

async function measureWindows(browser: Browser) {
  const world = await openWorld()
  const start = await startUp(browser, world)
  const question = await placing(browser, world, PLACED.ageCheck)
  const account = await placing(browser, world, PLACED.account)
  const proceeded = await proceeding(browser, world)
  const tickets = await toTicketPrices(browser, world)
  const shelf = await toFirstShelf(browser, world)
  const relayed = await relayRatio(browser, world)
  const previews = await previewsOfTenLetters(browser, world)
  const shop = await firstMinute(browser, world)
  const arrival = await toFirstProduct(browser, world)
  for (const [what, page] of Object.entries(WITH_US)) {
    const beside = await besideUs(browser, world, page)
    rows.push(
      {
        what: `the processor’s time before the first paint of ${what}, as a ratio to the page alone`,
        measured: ratio(beside.paint),
        wanted: 'at most 1.1',
      },
      {
        what: 'its longest task, likewise',
        measured: ratio(beside.longest),
        wanted: 'at most 1.1',
      },
    )
  }
  // Last, because it fills the town with stores.
  const map = await movedMap(browser, world)
  rows.push(
    {
      what: 'a call from frame to frame, as a ratio to four bare messages',
      measured: ratio(relayed),
      wanted: 'at most 1.4',
    },
    {
      what: `from the loader’s start to the merchant’s own: ${start.requests} requests`,
      measured: `${start.ms.toFixed(0)} ms`,
    },
    {
      what: `from placing the age check to its question: ${question.requests} requests`,
      measured: `${question.ms.toFixed(0)} ms`,
    },
    {
      what: `from placing the account to a sign-in form: ${account.requests} requests`,
      measured: `${account.ms.toFixed(0)} ms`,
    },
    {
      what: `from “Proceed to Checkout” to the form with its totals: ${proceeded.requests} requests`,
      measured: `${proceeded.ms.toFixed(0)} ms`,
    },
    {
      what: `from “Get Tickets” to what they cost: ${tickets.requests} requests`,
      measured: `${tickets.ms.toFixed(0)} ms`,
    },
    {
      what: 'requests that these prices have to wait for',
      measured: String(tickets.before),
      wanted: 'none',
    },
    {
      what: 'requests in a row from opening the phone app to its first products',
      measured: String(shelf),
      wanted: 'at most 2',
    },
    {
      what: 'scripts that a second frame on the same page asks the network for',
      measured: String(question.again.filter(name => name.endsWith('.js')).length),
      wanted: 'none',
    },
    {
      what: 'requests for ten letters typed quickly into the search box',
      measured: String(previews),
      wanted: 'at most 2',
    },
    {
      what: 'frames from a tap on a product until one draws its page',
      measured: String(shop.frames),
      wanted: 'at most 1',
    },
    {
      what: 'layout shift while the store front and its pictures load',
      measured: shop.shift.toFixed(3),
      wanted: 'at most 0.02',
    },
    {
      what: 'the same for a product’s page, opened by a link or from a list',
      measured: shop.productShift.toFixed(3),
      wanted: 'at most 0.02',
    },
    {
      what: 'a map with 500 stores moved, as a ratio to the same map with the same pins',
      measured: ratio(map.ratio),
      wanted: 'at most 1.5',
    },
    {
      what: 'requests for stores during 20 quick moves',
      measured: String(map.requests),
      wanted: 'at most 2',
    },
    {
      what: `from opening a merchant’s page to the first product: ${arrival.requests} requests`,
      measured: `${arrival.ms.toFixed(0)} ms`,
    },
  )
  await world.close()
}

function ratio(value: number) {
  return value.toFixed(2)
}

/*
 * Runs the measurements of the imported bench modules one after another and turns what they return
 * into lines with a title, a value and often a limit. They share one browser and one set of
 * servers, which are started first and closed last. Measurements that return a time with a number
 * of requests go through `createTimeResult`; the others build their line in place. The limits are
 * only text for the reader: nothing here compares a value with them.
 */
import { chromium } from 'playwright-core'
import { measureProceedToCheckout } from '../../src/app/proceed-to-checkout.bench'
import { measureCallOverhead, measureStartUp } from '../../src/bridge/windows.bench'
import { measureFirstProduct } from '../../src/deployers/storefront.bench'
import { countSearchRequests } from '../../src/elements/catalogue/typing.bench'
import { measureTimeToTicketPrices } from '../../src/events/tickets.bench'
import { measureFirstAppVisit, measureFirstShopVisit } from '../../src/pages/first-visit.bench'
import {
  measureAddToCartPosition,
  measureShiftsAndTapSpeed,
} from '../../src/store-front/store-front.bench'
import { measureMapMoves } from '../../src/stores/locator/locator.bench'
import { MEASURED_WIDGETS, measurePlacing } from '../../src/widgets/placing.bench'
import { startServers } from '../../stand-ins/servers'
import { findOrInstallChromium } from '../browser'
import { type BenchResult, type BenchResultStream, formatRatio } from './result'

/**
 * Both bottles are spread into several rows of the table below, so a product and its wording are
 * changed in one place.
 */
const SINGLE_SIZE_BOTTLE = { what: 'a bottle of one size', bottle: 'vellorotta-barbera' }
const MULTI_SIZE_BOTTLE = { what: 'a bottle with sizes and engravings', bottle: 'cutbank-bourbon' }
/**
 * `limit` is how far from the top of the window the button "Add To Cart" may end, in px. The button for a
 * bottle of one size has to be visible without scrolling.
 */
const ADD_TO_CART_POSITION_LIMITS = [
  { ...SINGLE_SIZE_BOTTLE, width: 360, height: 740, limit: 740 },
  { ...SINGLE_SIZE_BOTTLE, width: 390, height: 844, limit: 772 },
  { ...MULTI_SIZE_BOTTLE, width: 390, height: 844, limit: 960 },
  { ...SINGLE_SIZE_BOTTLE, width: 1200, height: 800, limit: 800 },
  { ...MULTI_SIZE_BOTTLE, width: 1200, height: 800, limit: 960 },
]

/** Measures how long shoppers wait in a real browser, and how many requests are sent in that time. */
export async function* measureInBrowser(): BenchResultStream {
  const browser = await chromium.launch({ executablePath: findOrInstallChromium() })
  // What one measurement leaves in the backend is still there for the next, so their order
  // matters.
  const servers = await startServers()

  yield createTimeResult(
    'from the loader’s start to the merchant’s own',
    await measureStartUp(browser, servers),
  )
  // `question` is kept because it holds two results: the time until the question appears, and the
  // names of the requests for a second widget, which the next line counts.
  const question = await measurePlacing(browser, servers, MEASURED_WIDGETS.ageCheck)
  yield createTimeResult('from placing the age check to its question', question)
  // Only names that end in `.js` count. Other requests of the second widget are not part of this
  // number.
  yield {
    title: 'scripts that a second frame on the same page loads again',
    measured: String(question.secondWidgetRequests.filter(name => name.endsWith('.js')).length),
    limit: 'none',
  }
  const account = await measurePlacing(browser, servers, MEASURED_WIDGETS.account)
  yield createTimeResult('from placing the account to a sign-in form', account)
  const proceeded = await measureProceedToCheckout(browser, servers)
  yield createTimeResult('from “Proceed to Checkout” to the form with its totals', proceeded)
  const tickets = await measureTimeToTicketPrices(browser, servers)
  yield createTimeResult('from “Get Tickets” to what they cost', tickets)
  yield {
    title: 'requests that these prices have to wait for',
    measured: String(tickets.before),
    limit: 'none',
  }
  // The awaits inside the array run in order, so the visit to the app starts only after the visit
  // to the shop has ended, and the two don't slow each other down.
  const [shopVisit, appVisit] = [
    await measureFirstShopVisit(browser, servers),
    await measureFirstAppVisit(browser, servers),
  ]
  // The title carries the kB because `measured` holds the number of requests. The limit names
  // both.
  yield {
    title: `requests in a row from a merchant’s page to the first product, with ${shopVisit.kB} kB`,
    measured: String(shopVisit.consecutiveRequests),
    limit: 'at most 6, with 290 kB',
  }
  yield {
    title: `the same in the phone app, with ${appVisit.kB} kB`,
    measured: String(appVisit.consecutiveRequests),
    limit: 'at most 4, with 200 kB',
  }
  yield {
    title: 'a call from frame to frame, as a ratio to four bare messages',
    measured: formatRatio(await measureCallOverhead(browser, servers)),
    limit: 'at most 1.4',
  }
  yield {
    title: 'requests for ten letters typed quickly into the search box',
    measured: String(await countSearchRequests(browser, servers)),
    limit: 'at most 2',
  }
  // One call gives the next three results: the frames after a tap, the shift of the store front,
  // and the shift of a product's page.
  const shop = await measureShiftsAndTapSpeed(browser, servers)
  yield {
    title: 'frames from a tap on a product until one draws its page',
    measured: String(shop.frames),
    limit: 'at most 1',
  }
  yield {
    title: 'layout shift while the store front and its pictures load',
    measured: shop.shift.toFixed(3),
    limit: 'at most 0.02',
  }
  yield {
    title: 'the same for a product’s page, opened by a link or from a list',
    measured: shop.productShift.toFixed(3),
    limit: 'at most 0.02',
  }
  for (const { what, width, height, bottle, limit } of ADD_TO_CART_POSITION_LIMITS) {
    // The value is a distance from the top of the window, so a limit equal to `height` means that
    // the button ends within the first screen.
    const end = await measureAddToCartPosition(browser, servers, bottle, { width, height })
    yield {
      title: `the end of “Add To Cart” on a screen of ${width} × ${height}, for ${what}`,
      measured: `${end} px`,
      limit: `at most ${limit} px`,
    }
  }
  const arrival = await measureFirstProduct(browser, servers)
  yield createTimeResult('from opening a merchant’s page to the first product', arrival)
  // The last measurement, because it adds 500 stores to the backend.
  const map = await measureMapMoves(browser, servers)
  yield {
    title: 'a map with 500 stores moved, as a ratio to the same map with the same pins',
    measured: formatRatio(map.ratio),
    limit: 'at most 1.5',
  }
  yield {
    title: 'requests for stores during 20 quick moves',
    measured: String(map.requests),
    limit: 'at most 2',
  }

  await servers.close()
  await browser.close()
}

/**
 * Takes any result with a time and a number of requests. From `{ ms: 812.4, requests: 7 }` come
 * the value `812 ms` and a title that ends in `after 7 requests`. It sets no limit, so `bench.ts`
 * prints none.
 */
function createTimeResult(
  what: string,
  { ms, requests }: { ms: number; requests: number },
): BenchResult {
  return { title: `${what}, after ${requests} requests`, measured: `${ms.toFixed(0)} ms` }
}

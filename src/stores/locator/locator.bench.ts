import type { Browser, Frame, Page } from 'playwright-core'
import type { StandInServers } from '../../../stand-ins/servers'
import type { LatLng } from '../../bridge/remote-functions'

const STORE_COUNT = 500
const STEPS_PER_DRAG = 20
const BOTTLE = 'vellorotta-barolo'
/** In px: the point from which the map is dragged. No pin is there. */
const START_X = 150
const START_Y = 600

/**
 * Drags a map with 500 stores, and measures for how long the page is busy: `ratio` compares this time with
 * that of a map with the same pins but without our code. `requests` is the number of requests for stores that
 * one drag causes.
 */
export async function measureMapMoves(browser: Browser, servers: StandInServers) {
  const stores = addStores(servers)
  const context = await browser.newContext({ viewport: { width: 1200, height: 800 } })
  const page = await context.newPage()
  await openStoreMap(page, servers, {
    query_params: { products_params: { ids: [BOTTLE] } },
    offer_type: 'products',
  })
  const { requests } = servers.backend
  const requestsBefore = requests.length
  await measureDrag(page)
  await page.waitForTimeout(1500)
  const searches = requests
    .slice(requestsBefore)
    .filter(({ operation }) => operation === 'products.search')

  // A fixed list of stores: moves of this map send no requests.
  const merchant_ids = stores.map(({ id }) => id)
  const mapFrame = await openStoreMap(page, servers, { query_params: {}, merchant_ids })
  const ownTime = await measureMedianDrag(page)
  const icon = await mapFrame.locator('#store-picker-map img').first().getAttribute('src')
  await page.goto(servers.site.origin)
  await page.setContent('<div id="store-picker-map" style="height: 800px"></div>')
  await page.addScriptTag({ url: `${servers.site.origin}/maps.js` })
  await page.evaluate(drawMapWithoutOurCode, { places: stores.map(({ place }) => place), icon })
  const serviceTime = await measureMedianDrag(page)
  await context.close()
  return { ratio: ownTime / serviceTime, requests: searches.length }
}

/**
 * Adds many stores to the backend, which all sell the same bottle. They are in a narrow strip, so that the rest
 * of the map has no pins and can be dragged.
 */
function addStores({ backend }: StandInServers): { id: string; place: LatLng }[] {
  const { stores } = backend.database
  const { options } = backend.database.getProduct(BOTTLE)
  const [model] = stores as [(typeof stores)[0]]
  const [option] = options as [(typeof options)[0]]
  return Array.from({ length: STORE_COUNT }, (_, number) => {
    const id = `64b0c7d1e2f3a4b5c6d8${String(number).padStart(4, '0')}`
    const lat = 41.82 + (number % 100) / 2000
    const lng = -71.41 + Math.floor(number / 100) / 1000
    const address = { ...model.address, location: { coordinates: [lng, lat] as [number, number] } }
    stores.push({ ...model, id, name: `Store ${number}`, address })
    options.push({ ...option, id: `${BOTTLE}-${number}`, storeId: id })
    return { id, place: { lat, lng } }
  })
}

async function openStoreMap(
  page: Page,
  { site, widgets }: StandInServers,
  params: object,
): Promise<Frame> {
  await page.goto(site.origin)
  await page.setContent(`<!doctype html><div id="here" style="height: 800px"></div>
    <script src="${widgets.origin}/pellmora-widget-bundle.js"></script>
    <script>
      addEventListener('PM_pellmoraWidgetReady', () => {
        new pellmoraWidget.StoreLocatorWidget('here', ${JSON.stringify(params)})
      })
      pellmoraWidget.init({ api_key: 'cascina-vellorotta' })
    </script>`)
  const frame = await (await page.waitForSelector('#here iframe')).contentFrame()
  await frame!.waitForFunction(
    least => document.querySelectorAll('#store-picker-map img').length >= least,
    STORE_COUNT,
  )
  await page.waitForTimeout(1500)
  return frame!
}

/** Runs in the page: draws a map with these pins, using only the maps service. */
function drawMapWithoutOurCode({ places, icon }: { places: LatLng[]; icon: string | null }) {
  const { Map: ServiceMap, Marker, LatLngBounds, Size } = window.google!.maps!
  const element = document.getElementById('store-picker-map')!
  const map = new ServiceMap(element, { center: places[0], zoom: 12, disableDefaultUI: true })
  const bounds = new LatLngBounds()
  for (const position of places) {
    bounds.extend(position)
    new Marker({ position, icon: { url: icon, scaledSize: new Size(36, 36) } }).setMap(map)
  }
  map.fitBounds(bounds)
}

/** The median time of five drags, in seconds. */
async function measureMedianDrag(page: Page): Promise<number> {
  const measured: number[] = []
  while (measured.length < 5) {
    measured.push(await measureDrag(page))
    await drag(page, STEPS_PER_DRAG, -1)
  }
  return measured.sort((a, b) => a - b)[2]!
}

/** Drags the map, and returns for how many seconds the page's thread was busy. */
async function measureDrag(page: Page): Promise<number> {
  const session = await page.context().newCDPSession(page)
  // Measures only the page's own thread, not the rest of the machine.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' })
  const getBusySeconds = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value
  }
  const secondsBefore = await getBusySeconds()
  await drag(page, 0, 1)
  return (await getBusySeconds()) - secondsBefore
}

/** Drags the map in small steps, forwards or back. */
async function drag(page: Page, firstStep: number, direction: 1 | -1) {
  for (let step = firstStep; step >= 0 && step <= STEPS_PER_DRAG; step += direction) {
    await page.mouse.move(START_X + 15 * step, START_Y - 10 * step)
    if (step === firstStep) await page.mouse.down()
    // One step per frame, because browsers merge all steps of a frame.
    await page.evaluate(() => new Promise(requestAnimationFrame))
  }
  await page.mouse.up()
}

import type { Browser, Frame, Page } from 'playwright-core'
import type { World } from '../../../stand-ins/world'
import type { LatLng } from '../../bridge/remote-functions'

const STORES = 500
const MOVES = 20
const BOTTLE = 'vellorotta-barolo'

/**
 * Twenty quick moves of a map with 500 stores: how busy they keep the page, as a ratio to the maps
 * service alone with the same pins, and how often they ask for stores.
 */
export async function movedMap(browser: Browser, world: World) {
  const places = fillTown(world)
  const context = await browser.newContext({ viewport: { width: 1200, height: 800 } })
  const page = await context.newPage()
  const locator = await openLocator(page, world)
  const { requests } = world.backend
  const before = requests.length
  const own = await busyWithMoves(page, locator)
  await page.waitForTimeout(1500)
  const asked = requests.slice(before).filter(({ operation }) => operation === 'products.search')

  const icon = await locator.locator('#store-picker-map img').first().getAttribute('src')
  await page.goto(world.site.origin)
  await page.setContent('<div id="store-picker-map" style="height: 800px"></div>')
  await page.addScriptTag({ url: `${world.site.origin}/maps.js` })
  await page.evaluate(drawAlone, { places, icon })
  const alone = await busyWithMoves(page, page.mainFrame())
  await context.close()
  return { ratio: own / alone, requests: asked.length }
}

/** All of them sell the bottle, around the middle of one town. */
function fillTown({ backend }: World): LatLng[] {
  const { stores } = backend.shop
  const { options } = backend.shop.product(BOTTLE)
  const [model] = stores as [(typeof stores)[0]]
  const [option] = options as [(typeof options)[0]]
  return Array.from({ length: STORES }, (_, place) => {
    const id = `64b0c7d1e2f3a4b5c6d8${String(place).padStart(4, '0')}`
    const lat = 41.82 + (place % 25) / 1000
    const lng = -71.41 + Math.floor(place / 25) / 1000
    const address = { ...model.address, location: { coordinates: [lng, lat] as [number, number] } }
    stores.push({ ...model, id, name: `Store ${place}`, address })
    options.push({ ...option, id: `${BOTTLE}-${place}`, store: id })
    return { lat, lng }
  })
}

async function openLocator(page: Page, { site, widgets }: World): Promise<Frame> {
  await page.goto(site.origin)
  await page.setContent(`<!doctype html><div id="here" style="height: 800px"></div>
    <script src="${widgets.origin}/pellmora-widget-bundle.js"></script>
    <script>
      addEventListener('PM_pellmoraWidgetReady', () => {
        new pellmoraWidget.StoreLocatorWidget('here', {
          query_params: { products_params: { ids: ['${BOTTLE}'] } },
          offer_type: 'products',
          display_mode: 'inline',
        })
      })
      pellmoraWidget.init({ api_key: 'cascina-vellorotta' })
    </script>`)
  const frame = await (await page.waitForSelector('#here iframe')).contentFrame()
  await frame!.waitForFunction(
    least => document.querySelectorAll('#store-picker-map img').length >= least,
    STORES,
  )
  await page.waitForTimeout(1500)
  return frame!
}

/** The maps service with nothing but these pins. */
function drawAlone({ places, icon }: { places: LatLng[]; icon: string | null }) {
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

/** In seconds: what the page had to do while somebody turned the wheel over its map. */
async function busyWithMoves(page: Page, frame: Frame): Promise<number> {
  const session = await page.context().newCDPSession(page)
  await session.send('Performance.enable')
  const busy = async () => {
    const { metrics } = await session.send('Performance.getMetrics')
    return metrics.find(({ name }) => name === 'TaskDuration')!.value
  }
  const before = await busy()
  await frame.evaluate(async moves => {
    const pane = document.querySelector('#store-picker-map > div:nth-child(2)')!
    for (let step = 0; step < moves; step++) {
      const deltaY = step % 2 ? 1 : -1
      pane.dispatchEvent(new WheelEvent('wheel', { deltaY, bubbles: true, cancelable: true }))
      await new Promise(requestAnimationFrame)
    }
  }, MOVES)
  return (await busy()) - before
}

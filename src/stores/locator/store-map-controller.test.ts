// @vitest-environment jsdom
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { defineGoogleMaps } from '../../../stand-ins/maps/define-google-maps'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { orvix } from '../../client/orvix'
import type { StoreQuery } from './store-finder'
import { StoreMapController } from './store-map-controller'

defineGoogleMaps()
let backend: Backend
beforeEach(async () => {
  backend = await startTestBackend()
  orvix().setAPIKey('cascina-vellorotta')
})
afterEach(() => backend.close())

/**
 * Resolves when the first stores have loaded and the map has opened or failed.
 */
async function openMapController(query: StoreQuery, currentId?: string) {
  const element = document.createElement('div')
  const onShopperStoreChosen = vi.fn()
  const host = {
    canOneFingerMoveMap: true,
    getCoveredSpace: () => ({}),
    onPinTap() {},
    onShopperStoreChosen,
  }
  const controller = new StoreMapController(query, host)
  // Set before `begin`, because the first answer already selects a store and looks for this id.
  controller.finder.shopperStoreId = currentId
  await controller.begin(element)
  return { controller, finder: controller.finder, element, onShopperStoreChosen }
}

test('a store without a position stays selected after the search for its name', async () => {
  const query = { products_params: { text: 'cascina vellorotta' } }
  const { controller, finder } = await openMapController({
    type: 'supply_chain',
    queryParams: query,
  })
  const names = () => finder.stores?.map(({ name }) => name)
  // Read before the search, whose answer replaces the list.
  const before = names()
  await controller.search('bottle post')
  expect(names()).toEqual(['Bottle Post'])
  // Clears the search text and loads the stores of the map's area again. Bottle Post is missing
  // from that answer, but `updateSelection` keeps a selected store that has no position.
  controller.showStore(finder.stores![0]!)
  // `showStore` doesn't return the promise of its request, so the test has to wait for the list.
  await vi.waitFor(() => expect(names()).toEqual(before))
  expect(finder.selected?.name).toBe('Bottle Post')
})

test('a single store is shown with the streets around it', async () => {
  const { controller } = await openMapController({
    type: 'merchants',
    merchantIds: [PROVIDENCE_ID],
  })
  // Nobody touches the map during `begin`, so it ends with `showAllStores`. The level expected for
  // one store equals `STREET_ZOOM`.
  expect(controller.map?.view.map.getZoom()).toBe(15)
})

test('after a search by name, a move of the map loads the stores there that sell the product', async () => {
  // jsdom has no layout and reports 0 for both sides. The map needs a size before it opens, as the
  // searched area depends on it.
  for (const side of ['clientWidth', 'clientHeight'] as const)
    vi.spyOn(HTMLElement.prototype, side, 'get').mockReturnValue(600)
  onTestFinished(() => void vi.restoreAllMocks())
  const { controller, finder } = await openMapController({
    type: 'products',
    queryParams: { products_params: { ids: ['vellorotta-barolo'] } },
  })
  await controller.search('tarrow')
  expect(finder.stores).not.toHaveLength(0)
  // Waits until the map has stopped after the search.
  await new Promise(resolve => setTimeout(resolve, 300))
  // Counted after the wait, which is longer than the 100 ms after which a map counts as stopped.
  // Otherwise a late request of the search could pass for one of the zoom.
  const requestCount = backend.requests.length
  // Counts as a move by the shopper. The new zoom level alone makes the stores load again, however
  // near the center is. The search text doesn't prevent it, as for "products" the names are
  // filtered here and not by the backend.
  controller.zoom(-1)
  await expect.poll(() => backend.requests.length).toBeGreaterThan(requestCount)
})

test('a double tap on a store’s pin chooses this store', async () => {
  const merchantIds = [PROVIDENCE_ID, NEWPORT_ID]
  const { controller, finder, element, onShopperStoreChosen } = await openMapController(
    { type: 'merchants', merchantIds },
    NEWPORT_ID,
  )
  expect(finder.selected?.id).toBe(NEWPORT_ID)
  // Selects the other store, so that the double tap below is on a pin that isn't selected.
  controller.selectShopperStore(PROVIDENCE_ID)
  expect(finder.selected?.id).toBe(PROVIDENCE_ID)
  const stores = finder.stores!
  // The controller doesn't call `show` itself, so the test draws the pins.
  controller.map!.show({ stores, canChooseEveryStore: true, showsPinLabels: false })
  const pin = element.querySelector('[title="Tarrow & Finch Newport"]')!
  pin.dispatchEvent(new MouseEvent('dblclick'))
  expect(onShopperStoreChosen.mock.calls).toEqual([[stores.find(({ id }) => id === NEWPORT_ID)]])
})

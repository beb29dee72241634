import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { orvix } from '../../client/orvix'
import { type SearchedArea, StoreFinder, type StoreQuery } from './store-finder'
import { STORE_TYPES, withTypeTicked } from './store-types'

let backend: Backend
beforeEach(async () => {
  backend = await startTestBackend()
  orvix().setAPIKey('cascina-vellorotta')
})
afterEach(() => backend.close())

const DOWNTOWN = { lat: 41.82, lng: -71.41, radius: 6000 }
const BAROLO_QUERY = { products_params: { ids: ['vellorotta-barolo'] } }
const [onlineStoreType, , barType] = STORE_TYPES
const names = (finder: StoreFinder) => finder.stores?.map(({ name }) => name)
const lastRequest = () => backend.requests.at(-1)!.parameters

// The search's radius is 500 m less than the map's, and with "supply_chain" at least 1000 m. It is 5000 m if the
// map has no radius yet and, with "products", if nothing would be left.
test.each<[type: string, radius: SearchedArea['radius'], requested: string]>([
  ['supply_chain', 6000, '5500'],
  ['supply_chain', 1200, '1000'],
  ['supply_chain', undefined, '5000'],
  ['products', 6000, '5500'],
  ['products', 1200, '700'],
  ['products', 500, '5000'],
  ['products', 300, '5000'],
  ['products', 1e18, '100000000000000000'],
])(
  'the search for "%s" on a map with a radius of %s m covers %s m',
  async (type, radius, requested) => {
    await new StoreFinder({ type, queryParams: BAROLO_QUERY }).loadStores({ ...DOWNTOWN, radius })
    expect(lastRequest()).toMatchObject(
      type === 'products' ? { radius: requested } : { entities_params: { radius: requested } },
    )
  },
)

test('a search by text finds the stores of the ticked types in all places', async () => {
  const finder = new StoreFinder({ type: 'supply_chain', queryParams: BAROLO_QUERY })
  finder.typeFilter = withTypeTicked({}, barType!, true)
  finder.searchText = 'newport'
  await finder.loadStores(DOWNTOWN)
  expect(lastRequest().entities_params).toEqual({
    text: 'newport',
    merchant_type: barType!.merchant_type,
  })
  finder.typeFilter = withTypeTicked(
    withTypeTicked(finder.typeFilter, barType!, false),
    onlineStoreType!,
    true,
  )
  await finder.loadStores(DOWNTOWN)
  expect(names(finder)).toContain('Tarrow & Finch Newport')
  expect(lastRequest().entities_params).toEqual({ text: 'newport', integrated: 'true' })
})

test('stores that sell a product are filtered without a new request', async () => {
  const finder = new StoreFinder({ type: 'products', queryParams: BAROLO_QUERY })
  await finder.loadStores({ ...DOWNTOWN, radius: 1e5 })
  const requests = backend.requests.length
  const allNames = names(finder)!
  finder.typeFilter = withTypeTicked({}, barType!, true)
  expect(names(finder)).toEqual(allNames.filter(name => /Oar/.test(name!)))
  expect(backend.requests).toHaveLength(requests)
})

test('the selected store stays selected when the stores load again or fail to load', async () => {
  const query: StoreQuery = { merchantIds: [PROVIDENCE_ID, NEWPORT_ID] }
  const finder = new StoreFinder(query)
  const answers = await Promise.all([finder.loadStores(DOWNTOWN), finder.loadStores(DOWNTOWN)])
  expect([...answers, finder.isLoading]).toEqual([false, true, false])
  finder.selected = finder.stores![1]
  await finder.loadStores(DOWNTOWN)
  expect(finder.selected?.id).toBe(NEWPORT_ID)

  backend.faults.break('merchants.getMultipleDetails', 500)
  expect(await finder.loadStores(DOWNTOWN)).toBe(false)
  expect(finder).toMatchObject({ stores: [], selected: { id: NEWPORT_ID } })
  expect(finder.failure).toContain('Please check your connection')
})

test('only stores that sell the product online can be chosen', async () => {
  const finder = new StoreFinder({ type: 'supply_chain', queryParams: BAROLO_QUERY })
  await finder.loadStores({ ...DOWNTOWN, radius: 1e5 })
  const { stores = [] } = finder
  const sellOnline = stores.filter(({ id }) => backend.database.getStore(id).integrated)
  expect(sellOnline.length).toBeLessThan(stores.length)
  expect(stores.filter(store => finder.canChoose(store))).toEqual(sellOnline)
})

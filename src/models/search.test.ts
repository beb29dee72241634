/*
 * Runs `Search` against a test backend that is started anew for each test, and checks both the
 * products in the list and the requests that reached the backend. The backend's request log shows
 * which pages were asked for, while its faults refuse answers or hold them back, so that failures
 * and overtaken requests happen at a known moment.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { Search } from './search'

let backend: Backend
beforeEach(async () => {
  backend = await startTestBackend()
})
afterEach(() => backend.close())

const names = (search: Search) => search.getResults().map(product => product.name)
/**
 * Writes each search request as skip+limit, so "10+10" is the second page of ten.
 */
const requestedPages = () =>
  backend.requests
    .filter(({ operation }) => operation === 'merchants.search')
    .map(({ parameters }) => `${parameters.skip}+${parameters.limit}`)

/** Creates a search for the store's wines, with ten on a page. */
function createWineSearch() {
  const search = new Search(PROVIDENCE_ID, { views: ['wine'], order: 'name ASC' })
  search.changeLimit(10)
  return search
}

test('pages are loaded one after another until one is empty', async () => {
  const search = createWineSearch()
  // The second call finds `busy` set and only waits for the same page, so a single request goes
  // out.
  const [ended, same] = await Promise.all([search.getItems(), search.getItems()])
  expect([ended, same, requestedPages()]).toEqual([false, false, ['0+10']])
  expect(names(search)).toHaveLength(10)

  // Only an empty page ends the list; the bound keeps a search that never ends from looping
  // forever.
  while (!(await search.getItems())) expect(requestedPages().length).toBeLessThan(100)
  const wanted = new Search(PROVIDENCE_ID, { views: ['wine'], order: 'name ASC' })
  wanted.changeLimit(1000)
  await wanted.getItems()
  expect(names(search)).toEqual(names(wanted))

  const requests = backend.requests.length
  expect(await search.getItems()).toBe(true)
  expect(backend.requests).toHaveLength(requests)
  const last = search.getResults().at(-1)!
  expect(search.getResult(last.id)).toBe(last)
  expect(search.getResult('none')).toEqual({})
})

test('after a failure the same page is loaded again', async () => {
  const search = createWineSearch()
  await search.getItems()
  // `skip` grows only when products arrive, so the refused request for 10+10 is repeated with the
  // same numbers.
  backend.faults.refuse('merchants.search', { result: 1, errors: 'Out for lunch.' })
  await expect(search.getItems()).rejects.toBe('Out for lunch.')
  expect(names(search)).toHaveLength(10)
  backend.faults.heal()
  expect(await search.getItems()).toBe(false)
  expect([search.error, requestedPages()]).toEqual([false, ['0+10', '10+10', '10+10']])
})

test('after a new sort order, a page in the old order is ignored', async () => {
  const search = createWineSearch()
  const held = backend.faults.holdAnswers('merchants.search')
  const old = search.getItems()
  await held.waitForRequests(1)
  // `orderBy` resets the list and clears `busy`, which lets a second request start while the first
  // is still unanswered.
  search.orderBy('name', 'DESC')
  await held.waitForRequests(2)
  held.answerRequest(1)
  held.answerRequest(2)
  // The old call waits on until the newest page has loaded, because `pageLoad` was replaced
  // meanwhile.
  await old
  expect(names(search)).toHaveLength(10)
  expect(names(search)).toEqual([...names(search)].sort().reverse())
  expect(() => search.orderBy('name', 'up')).toThrow('Direction Must be ASC or DESC')
})

test('a scanned product is found even if there are no similar products', async () => {
  const { barcode = '', id } = backend.database.products.find(product => product.barcode)!
  const search = new Search({ merchant: PROVIDENCE_ID, barcode }, [
    'pick_up',
    'delivery',
    'shipping',
  ])
  search.skip = 1000 // More than there are similar products.
  // No similar products means the end of the list, yet the answer is kept for its scanned product.
  expect(await search.getItems()).toBe(true)
  expect(search.lastResponse()?.in_stock_product?.id).toBe(id)
  expect(backend.requests[0]?.parameters.offer_type).toEqual(['pick_up', 'delivery', 'shipping'])
})

test('a search with wrong parameters throws at once, and works after they are corrected', async () => {
  expect(() => new Search('')).toThrow('Must Include initParams')
  const search = new Search({ lat: undefined as never, lng: 2 })
  // The error comes before `busy` is set, so the corrected search isn't blocked.
  expect(() => search.getItems()).toThrow('lat and lng must be specified.')
  search.initParams = { merchant: PROVIDENCE_ID, product: backend.database.products[0]!.id }
  expect(await search.getItems()).toBe(false)
  expect(search.getResults().length).toBeGreaterThan(0)
})

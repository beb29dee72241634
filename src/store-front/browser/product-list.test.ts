// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import type { SearchParams } from '../../client/records/search'
import { ProductList, ProductListCache } from './product-list'

const SEARCH_CALL = 'merchants.search'

let backend: Backend
beforeEach(async () => {
  backend = await startTestBackend()
})
afterEach(() => backend.close())

/**
 * The constructor sends the first request itself. Its answer also sets the banners, so a test that
 * replaces them must wait until the call has ended.
 */
async function loadList(search: SearchParams) {
  const list = new ProductList(PROVIDENCE_ID, search)
  await expect.poll(() => list.productsScroller.isCallInProgress()).toBe(false)
  return list
}

// In the second case, product 17 would get banner 18 / 6 - 1 = 2, but with two banners the last
// index is 1, so nothing follows it.
test.each([
  { every: 6, banners: 3, after: [5, 11, 17] },
  { every: 6, banners: 2, after: [5, 11] },
  { every: 4, banners: 2, after: [3, 7] },
  { every: 6, banners: 0, after: [] },
  { every: undefined, banners: 3, after: [] },
])('$banners banners, one after every $every products', async ({ every, banners, after }) => {
  const list = await loadList({})
  list.banners = Array.from({ length: banners }, () => ({}))
  // 36 products have room for six banners at one per 6, more than any case supplies, so surplus
  // places show up as errors. The filter compares with undefined because 0 is a valid index.
  const found = Array.from({ length: 36 }, (_, productIndex) => ({
    productIndex,
    bannerIndex: list.bannerIndexAfter(productIndex, every),
  })).filter(({ bannerIndex }) => bannerIndex !== undefined)
  expect(found).toEqual(after.map((productIndex, bannerIndex) => ({ productIndex, bannerIndex })))
})

test('a list that begins at a later page of results has no banners', async () => {
  // The limit of 5 has no effect on the requests: the scroller asks for PAGE_SIZE products, first
  // from 18 and then from 36.
  const search = { skip: 18, limit: 5 }
  const laterPage = await loadList(search)
  await laterPage.productsScroller.fetchResults()
  const requestedPages = backend.requests.map(
    ({ parameters: { skip, limit } }) => `${skip}+${limit}`,
  )
  // The search object must come out unchanged, as the list hands the client a copy. Banners are
  // taken only from the page at skip 0.
  expect([requestedPages, laterPage.banners, search]).toEqual([
    ['18+18', '36+18'],
    [],
    { skip: 18, limit: 5 },
  ])
  // The same backend does send banners to a list that begins at 0.
  expect((await loadList({})).banners).toHaveLength(2)
})

test('a shopper who goes back finds the same list, unless it had failed to load', async () => {
  const errorLog = vi.spyOn(console, 'error').mockReturnValue()
  const lists = new ProductListCache()
  const reds = lists.getList('first entry', PROVIDENCE_ID, { basic_category: ['red'] })
  await expect.poll(() => reds.productsScroller.hasResults()).toBe(true)
  // Each call passes a new search object, so the cache has to compare by content.
  expect(lists.getList('first entry', PROVIDENCE_ID, { basic_category: ['red'] })).toBe(reds)
  expect(lists.getList('next entry', PROVIDENCE_ID, { basic_category: ['red'] })).not.toBe(reds)
  // This call also replaces the list kept for the first entry, as an entry holds one list.
  expect(lists.getList('first entry', PROVIDENCE_ID, { basic_category: ['white'] })).not.toBe(reds)

  for (const [historyEntry, fail] of [
    ['refused', () => backend.faults.refuse(SEARCH_CALL, { result: 3 })],
    ['lost', () => backend.faults.break(SEARCH_CALL, 500)],
  ] as const) {
    backend.faults.heal()
    fail()
    // The fault must be in place before this line, because a new list sends its request at once.
    const failed = lists.getList(historyEntry, PROVIDENCE_ID, {})
    await expect.poll(() => failed.hasFailed).toBe(true)
    backend.faults.heal()
    // Entry and search are the same, so only hasFailed makes the cache begin a new list.
    const again = lists.getList(historyEntry, PROVIDENCE_ID, {})
    await expect.poll(() => again.productsScroller.hasResults()).toBe(true)
  }
  errorLog.mockRestore()
})

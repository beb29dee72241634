// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { ProductFilterService } from './product-filter-service'

const PRODUCT_COUNTS_CALL = 'products.getAdditionalPropertiesStats'
const COUNTRY = 'additional_properties[country][]'
const PRICE = 'additional_properties[price_range][]'

let backend: Backend
let filter: ProductFilterService
beforeEach(async () => {
  backend = await startTestBackend()
  // A new service in place of the shared `productFilter()`, so that no values or ticks pass from
  // one test to the next.
  filter = new ProductFilterService()
})
afterEach(() => backend.close())

const getValues = (property: string) =>
  new Map(filter.valueGroups).get(property)?.map(({ name, count }) => `${name} ${count}`)
/**
 * `valueGroups` copies the lists but not the values in them, so setting `selected` here changes
 * the service's own values.
 */
const toggleValues = (property: string, ...names: string[]) => {
  for (const value of new Map(filter.valueGroups).get(property) ?? [])
    if (names.includes(value.name)) value.selected = !value.selected
}

test('the filter lists prices from low to high, before all other properties', async () => {
  await filter.load(PROVIDENCE_ID, { basic_category: ['red'] })
  expect(filter.valueGroups[0]?.[0]).toBe('price_range')
  // The counts run 2, 6, 5, 1, so this order comes from the names of the ranges and not from the
  // counts.
  expect(getValues('price_range')).toEqual([
    'Under $15 2',
    '$15 to $30 6',
    '$30 to $60 5',
    '$60 to $100 1',
  ])
  // A copy of this list is sorted for the comparison, since `sort` works in place and a list
  // always equals itself.
  const counts = new Map(filter.valueGroups).get('country')!.map(({ count }) => count)
  expect(counts).toEqual([...counts].sort((a, b) => b - a))
})

// Each row has a description, the search to load and the filtered search to expect. 'france'
// becomes 'France' because case is ignored in matching and the answer's spelling is kept.
// 'Atlantis' comes last because a value missing from the answer is added at the end of its
// property's list.
test.each([
  ['a value that was ticked before', { [COUNTRY]: ['France'] }, { [COUNTRY]: ['France'] }],
  [
    'a list of values in place of a single text',
    { [COUNTRY]: 'france' },
    { [COUNTRY]: ['France'] },
  ],
  [
    'a property that the search had in a record',
    { additional_properties: { country: ['Italy'] } },
    { [COUNTRY]: ['Italy'] },
  ],
  [
    'a ticked value that no product has',
    { [COUNTRY]: ['Atlantis', 'France'] },
    { [COUNTRY]: ['France', 'Atlantis'] },
  ],
  [
    'the searched text, but no page, order, key or store',
    { text: 'red', order: 'name asc', skip: 18, limit: 18, api_key: 'key', merchant_id: 'store' },
    { text: 'red' },
  ],
])('the filtered search has %s', async (_, search, filteredSearch) => {
  // `load` copies just the top level of the search, so the lists inside stay shared with the
  // caller. Comparing with a deep copy shows whether one of them was changed.
  const before = structuredClone(search)
  await filter.load(PROVIDENCE_ID, search)
  expect(filter.filteredSearch).toEqual(filteredSearch)
  expect(search).toEqual(before)
})

test('ticked values become part of the search', async () => {
  await filter.load(PROVIDENCE_ID, { basic_category: ['red'] })
  toggleValues('country', 'Italy', 'France')
  toggleValues('price_range', 'Under $15')
  const { filteredSearch } = filter
  expect(filteredSearch).toEqual({
    basic_category: ['red'],
    [COUNTRY]: expect.arrayContaining(['France', 'Italy']),
    [PRICE]: ['Under $15'],
  })
  // The search now names the ticked countries itself. They must match the known values and not be
  // added again, so two countries stay two.
  await filter.load(PROVIDENCE_ID, filteredSearch)
  expect(filter.filteredSearch[COUNTRY]).toHaveLength(2)
  // This also drops the countries in the loaded search, because `filteredSearch` takes property
  // values from the ticks alone.
  filter.clear()
  expect(filter.filteredSearch).toEqual({ basic_category: ['red'] })
})

test('a search without results keeps the values, with a count of 0', async () => {
  await filter.load(PROVIDENCE_ID, { basic_category: ['red'] })
  // These names are in order of falling count. Once all counts are 0, the values show in their
  // stored order instead, so both lists are sorted before they are compared.
  const names = new Map(filter.valueGroups).get('country')!.map(({ name }) => `${name} 0`)
  await filter.load(PROVIDENCE_ID, { text: 'nothing like this' })
  expect(getValues('country')?.sort()).toEqual(names.sort())
})

test('late answers and failures don’t change the values', async () => {
  const heldAnswers = backend.faults.holdAnswers(PRODUCT_COUNTS_CALL)
  const olderLoad = filter.load(PROVIDENCE_ID, { basic_category: ['white'] })
  const newerLoad = filter.load(PROVIDENCE_ID, { basic_category: ['red'] })
  await heldAnswers.waitForRequests(2)
  // The newer request is answered first, so the older answer arrives when its `isLatest()` is
  // already false and `load` drops it.
  heldAnswers.answerRequest(2)
  await newerLoad
  const reds = getValues('varietal')
  heldAnswers.answerRequest(1)
  await olderLoad
  expect(getValues('varietal')).toEqual(reds)
  expect(filter.isLoading).toBe(false)

  for (const breakCounts of [
    () => backend.faults.break(PRODUCT_COUNTS_CALL, 500),
    () => backend.faults.refuse(PRODUCT_COUNTS_CALL, { result: 3 }),
  ]) {
    backend.faults.heal()
    breakCounts()
    await filter.load(PROVIDENCE_ID, { basic_category: ['rose'] })
    // After a failure `load` skips `updateValues`, so the values of the search for reds remain.
    expect([getValues('varietal'), filter.hasFailed, filter.isLoading]).toEqual([reds, true, false])
  }
})

/*
 * Runs `StoresListService` against a test backend that is started anew for each test and closed
 * after it. The tests cover cancelled requests, the grouping of found products by store, and a
 * refused request.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import { StoresListService } from './stores-list'

let backend: Backend
beforeEach(async () => {
  backend = await startTestBackend()
})
afterEach(() => backend.close())

test('a new request cancels only the pending request of the same list', async () => {
  const [map, search] = [new StoresListService(), new StoresListService()]
  // The calls start in this order, before an answer is awaited. The third cancels the first, which
  // resolves with undefined instead of failing.
  const answers = await Promise.all([
    map.getByIds([PROVIDENCE_ID]),
    search.getByIds([NEWPORT_ID]),
    map.getByIds([NEWPORT_ID]),
  ])
  expect(answers.map(stores => stores?.map(({ id }) => id))).toEqual([
    undefined,
    [NEWPORT_ID],
    [NEWPORT_ID],
  ])
})

test('each store near a place is listed once, with all its matching products', async () => {
  const near = { lat: 41.82, lng: -71.41 }
  const stores = await new StoresListService().getByLocation(near, 60_000, {
    text: 'barolo',
    full_merchant_data: true,
  })
  expect(new Set(stores?.map(({ id }) => id)).size).toBe(stores?.length)
  expect(stores?.[0]).toMatchObject({
    position: [expect.any(Number), expect.any(Number)],
    text_search_field: expect.stringContaining('ri 029'),
    track_by_value: expect.stringContaining('barolo'),
  })
  // A refusal arrives as an answer, not as a failed request. `getByIds` then throws the bare
  // description, so the test compares a string, not an `Error`.
  backend.faults.refuse('merchants.getMultipleDetails', { result: 3, description: 'No such list' })
  await expect(new StoresListService().getByIds([PROVIDENCE_ID])).rejects.toBe('No such list')
})

/*
 * Checks how a list that loads page by page ends, fails and recovers. `createTestList` feeds a
 * list prepared answers in order, and records the skip and limit of its requests and the events it
 * reports. The tests compare these records with the list's state. The last test builds its own
 * call, because its answer needs `gaps`.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { ApiResult } from '../client/api-result'
import { createPagedCall } from '../client/paged-call'
import { SkippableScroller } from './skippable-scroller'

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue()
})

/**
 * A list whose requests get these answers, one after the other. A number is a refusal, an `Error` means that
 * the answer was lost.
 */
function createTestList(
  answers: (number[] | number | Error)[],
  parser?: (bottles?: number[]) => number[],
) {
  const requests: unknown[] = []
  const call = createPagedCall<number[]>({}, params => {
    requests.push([params.skip, params.limit])
    const answer = answers.shift()
    const result: ApiResult<number[]> =
      typeof answer === 'number' ? { result: answer } : { result: 0, data: answer as number[] }
    return answer instanceof Error ? Promise.reject(answer) : Promise.resolve(result)
  })
  // The first request skips 4 entries, and the one after a loaded page skips 6.
  const list = new SkippableScroller(call, parser, 4, 2)
  const events: string[] = []
  list.onFetching(() => events.push('fetching'))
  // Would record 'busy' if the list called its listener before it was ready for the next request.
  list.onDoneFetching(() => events.push(list.isCallInProgress() ? 'busy' : 'done'))
  list.onErrorFetching(() => events.push('error'))
  return { list, requests, events }
}

test('a list is complete when a page isn’t full', async () => {
  const { list, requests } = createTestList([[1, 2], [3]])
  // The second call returns at once, because a page is already loading.
  await Promise.all([list.fetchResults(), list.fetchResults()])
  expect([list.hasMoreResults(), list.getResults()]).toEqual([true, [1, 2]])
  await list.fetchResults()
  // Sends no request: the page [3] has one entry, fewer than the limit of 2.
  await list.fetchResults()
  expect([list.hasMoreResults(), list.getResults()]).toEqual([false, [1, 2, 3]])
  expect(requests).toEqual([
    [4, 2],
    [6, 2],
  ])
})

test('after a refusal, a list loads nothing more until the shopper tries again', async () => {
  const { list, requests, events } = createTestList([new Error('offline'), 4, [1]])
  await list.fetchResults()
  expect([list.hasMoreResults(), list.hasNoResults()]).toEqual([true, false])
  // Requests the same page again, because a lost answer doesn't move `skip`. This time the backend
  // refuses, so the call after it requests nothing.
  await list.fetchResults()
  await list.fetchResults()
  expect([list.hasMoreResults(), list.hasNoResults()]).toEqual([false, true])
  expect(events).toEqual(['fetching', 'done', 'fetching', 'done', 'error'])
  expect(requests).toEqual([
    [4, 2],
    [4, 2],
  ])
  expect(list.hasFailed()).toBe(true)
  await list.tryAgain()
  // Does nothing: the list no longer has a failure, and the page [1] was its last.
  await list.tryAgain()
  expect([list.hasFailed(), list.getResults(), requests.length]).toEqual([false, [1], 3])
})

test('a page that cannot be parsed does not leave the list busy', async () => {
  const { list } = createTestList([[1, 2]], () => {
    throw new Error('No bottle')
  })
  await list.fetchResults()
  expect([list.isCallInProgress(), list.hasFailed()]).toEqual([false, true])
})

test('a page with an empty entry does not end the list', async () => {
  const call = createPagedCall<number[]>({}, () =>
    Promise.resolve({ result: 0, data: [1], gaps: 1 }),
  )
  const list = new SkippableScroller(call, undefined, 0, 2)
  await list.fetchResults()
  // One entry and one gap make 2, which counts as a full page.
  expect(list.hasMoreResults()).toBe(true)
})

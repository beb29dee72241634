import { beforeEach, expect, test, vi } from 'vitest'
import type { ApiResult } from '../client/api-result'
import { pagedCall } from '../client/paged-call'
import { SkippableScroller } from './skippable-scroller'

beforeEach(() => {
  vi.spyOn(console, 'error').mockReturnValue()
})

/** A list over the backend's answers, which come one for each request; an error is a lost one. */
function open(answers: (number[] | number | Error)[], parser?: (bottles?: number[]) => number[]) {
  const asked: unknown[] = []
  const call = pagedCall<number[]>({}, params => {
    asked.push([params.skip, params.limit])
    const answer = answers.shift()
    const result: ApiResult<number[]> =
      typeof answer === 'number' ? { result: answer } : { result: 0, data: answer as number[] }
    return answer instanceof Error ? Promise.reject(answer) : Promise.resolve(result)
  })
  const list = new SkippableScroller(call, parser, 4, 2)
  const told: string[] = []
  list.onFetching(() => told.push('fetching'))
  list.onDoneFetching(() => told.push(list.isCallInProgress() ? 'busy' : 'done'))
  list.onErrorFetching(() => told.push('error'))
  return { list, asked, told }
}

test('a list grows until a page comes back short', async () => {
  const { list, asked } = open([[1, 2], [3]])
  await Promise.all([list.fetchResults(), list.fetchResults()])
  expect([list.hasMoreResults(), list.getResults()]).toEqual([true, [1, 2]])
  await list.fetchResults()
  await list.fetchResults()
  expect([list.hasMoreResults(), list.getResults()]).toEqual([false, [1, 2, 3]])
  expect(asked).toEqual([
    [4, 2],
    [6, 2],
  ])
})

test('a lost answer is asked for again, a refused one ends the list until the shopper wants it', async () => {
  const { list, asked, told } = open([new Error('offline'), 4, [1]])
  await list.fetchResults()
  expect([list.hasMoreResults(), list.hasNoResults()]).toEqual([true, false])
  await list.fetchResults()
  await list.fetchResults()
  expect([list.hasMoreResults(), list.hasNoResults()]).toEqual([false, true])
  expect(told).toEqual(['fetching', 'done', 'fetching', 'done', 'error'])
  expect(asked).toEqual([
    [4, 2],
    [4, 2],
  ])
  expect(list.hasFailed()).toBe(true)
  await list.tryAgain()
  await list.tryAgain()
  expect([list.hasFailed(), list.getResults(), asked.length]).toEqual([false, [1], 3])
})

test('a page that cannot be read does not leave the list busy', async () => {
  const { list } = open([[1, 2]], () => {
    throw new Error('No bottle')
  })
  await list.fetchResults()
  expect([list.isCallInProgress(), list.hasFailed()]).toEqual([false, true])
})

test('a page with an empty entry is no short one', async () => {
  const call = pagedCall<number[]>({}, () => Promise.resolve({ result: 0, data: [1], gaps: 1 }))
  const list = new SkippableScroller(call, undefined, 0, 2)
  await list.fetchResults()
  expect(list.hasMoreResults()).toBe(true)
})

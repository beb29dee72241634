/*
 * Checks how a paged list copes with entries that arrive at its top between two requests. The
 * tests change `bottles`, from which the faked call cuts its pages at the time of the request, and
 * compare the list's entries afterwards. Before each test, the list loads its first page, so that
 * a refresh has older entries to compare with.
 */
import { beforeEach, expect, test } from 'vitest'
import { createPagedCall } from '../client/paged-call'
import { RefreshableList } from './refreshable-list'

let bottles: string[]
let isOnline = true
/** A list with two entries on each page. */
let list: RefreshableList<string[], string>
beforeEach(async () => {
  bottles = ['d', 'c', 'b', 'a']
  const call = createPagedCall<string[]>({}, async ({ skip, limit }) => {
    if (!isOnline) throw new Error('offline')
    return { result: 0, data: bottles.slice(Number(skip), Number(skip) + Number(limit)) }
  })
  list = new RefreshableList(call, undefined, 0, 2)
  await list.refresh()
})

test('a refreshed list has the new entries, and goes on where it was', async () => {
  bottles.unshift('e')
  await list.refresh()
  expect(list.getResults()).toEqual(['e', 'd', 'c'])
  isOnline = false
  await list.refresh()
  // `beforeEach` doesn't reset this flag, so the test has to.
  isOnline = true
  await list.fetchResults()
  expect([list.getResults(), list.hasFailed()]).toEqual([['e', 'd', 'c', 'b', 'a'], false])

  // So many new entries that the first page has none of the old ones.
  bottles.unshift('h', 'g', 'f')
  await list.refresh()
  expect([list.getResults(), list.hasMoreResults()]).toEqual([['h', 'g'], true])
  await list.fetchResults()
  expect(list.getResults()).toEqual(['h', 'g', 'f', 'e'])
})

test('a new entry between two pages repeats no older one, and hides none', async () => {
  bottles.unshift('e')
  // The list skips 2 entries and gets 'c' again, then 'b'. The repeated 'c' shows once.
  await list.fetchResults()
  expect(list.getResults()).toEqual(['d', 'c', 'b'])
  await list.refresh()
  await list.fetchResults()
  expect(list.getResults()).toEqual(['e', 'd', 'c', 'b', 'a'])
})

import { expect, test } from 'vitest'
import { createPagedCall } from '../client/paged-call'
import { RefreshableList } from './refreshable-list'

test('a refreshed list has the new entries, and goes on where it was', async () => {
  const bottles = ['d', 'c', 'b', 'a']
  let isOnline = true
  const call = createPagedCall<string[]>({}, async ({ skip, limit }) => {
    if (!isOnline) throw new Error('offline')
    return { result: 0, data: bottles.slice(Number(skip), Number(skip) + Number(limit)) }
  })
  const list = new RefreshableList(call, undefined, 0, 2)
  await list.refresh()
  bottles.unshift('e')
  await list.refresh()
  expect(list.getResults()).toEqual(['e', 'd', 'c'])
  isOnline = false
  await list.refresh()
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

// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { extractActionFromUrl } from './extract-action-from-url'

// The second call finds nothing because the first has removed the parameter. `&map` and the query
// must survive, and the unchanged history length and state show that no entry was added.
test('a reload doesn’t repeat the action of a link', () => {
  const action = { action: 'openProductSearch', params: { text: 'rioja & port' } }
  const actionParam = encodeURIComponent(JSON.stringify(action))
  history.pushState({ page: 'shop' }, '', `/?utm=may#performAction=${actionParam}&map`)
  const historyLength = history.length
  expect(extractActionFromUrl()).toEqual(action)
  expect(extractActionFromUrl()).toBeUndefined()
  expect(location.href).toMatch(/\/\?utm=may#&map$/)
  expect([history.length, history.state]).toEqual([historyLength, { page: 'shop' }])
})

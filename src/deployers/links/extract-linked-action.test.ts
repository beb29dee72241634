// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { extractLinkedAction } from './extract-linked-action'

// The "&" in the search text is escaped in the link, so it doesn't end the parameter. Removal must
// leave the other parameters, the number of history entries and their state alone.
test('a link’s action is read once, and removed from the address', () => {
  const action = { action: 'openProductSearch', params: { text: 'rioja & port' } }
  const wanted = encodeURIComponent(JSON.stringify(action))
  history.pushState({ page: 'shop' }, '', `/?utm=may#performAction=${wanted}&map`)
  const entries = history.length
  expect(extractLinkedAction()).toEqual(action)
  expect(extractLinkedAction()).toBeUndefined()
  expect(location.href).toMatch(/\/\?utm=may#&map$/)
  expect([history.length, history.state]).toEqual([entries, { page: 'shop' }])
})

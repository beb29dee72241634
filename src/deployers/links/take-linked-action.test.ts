// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { takeLinkedAction } from './take-linked-action'

// Reads the same link twice: the action comes back the first time only. The address keeps
// `?utm=may` and `&map`, and the current history entry is changed in place with its state kept.
test('what a link asks for is done once, and is in no copy of the address', () => {
  const action = { action: 'openProductSearch', params: { text: 'rioja & port' } }
  const wanted = encodeURIComponent(JSON.stringify(action))
  history.pushState({ page: 'shop' }, '', `/?utm=may#performAction=${wanted}&map`)
  const entries = history.length
  expect(takeLinkedAction()).toEqual(action)
  expect(takeLinkedAction()).toBeUndefined()
  expect(location.href).toMatch(/\/\?utm=may#&map$/)
  expect([history.length, history.state]).toEqual([entries, { page: 'shop' }])
})

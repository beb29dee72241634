/*
 * Replaces the global `BroadcastChannel` by a function that throws, and checks that `listenToTabs`
 * still works.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { listenToTabs } from './listen-to-tabs'

afterEach(() => vi.unstubAllGlobals())

test('a page works without other tabs if the browser refuses storage to frames', () => {
  const refuse = () => {
    throw new DOMException('The operation is insecure.', 'SecurityError')
  }
  vi.stubGlobal('BroadcastChannel', refuse)
  // The returned function is called too, because after a refusal it has to accept messages.
  expect(() => listenToTabs('cart', () => {})('one more bottle')).not.toThrow()
})

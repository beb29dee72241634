import { afterEach, expect, test, vi } from 'vitest'
import { connectTabs } from './connect-tabs'

afterEach(() => vi.unstubAllGlobals())

test('a page works without other tabs if the browser refuses storage to frames', () => {
  const refuse = () => {
    throw new DOMException('The operation is insecure.', 'SecurityError')
  }
  vi.stubGlobal('BroadcastChannel', refuse)
  expect(() => connectTabs('cart', () => {})('one more bottle')).not.toThrow()
})

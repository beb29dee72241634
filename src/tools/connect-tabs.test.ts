/*
 * Checks that `connectTabs` returns a callable function even when no channel can be created, so
 * callers need no check of their own.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { connectTabs } from './connect-tabs'

afterEach(() => vi.unstubAllGlobals())

test('if the browser refuses messages between tabs, sending one does nothing', () => {
  const refuse = () => {
    throw new DOMException('The operation is insecure.', 'SecurityError')
  }
  vi.stubGlobal('BroadcastChannel', refuse)
  expect(() => connectTabs('cart', () => {})('one more bottle')).not.toThrow()
})

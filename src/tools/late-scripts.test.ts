// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest'
import { withStyleSheet } from './late-scripts'

// jsdom doesn't load style sheets.
beforeEach(() => void vi.useFakeTimers())

// Neither `load` nor `error` fires here, so only the load timeout, run by the fake timers, can let
// the screen through.
test('a screen shows without its style sheet if that never arrives', async () => {
  const screen = withStyleSheet(Promise.resolve('screen'), 'styles/order')
  await vi.runAllTimersAsync()
  // If the screen were still pending, 'nothing' would win and the test would fail at once.
  expect(await Promise.race([screen, 'nothing'])).toBe('screen')
})

test('a style sheet that has failed loads once more', async () => {
  const links = () => document.querySelectorAll('link[href*="profile"]')
  const screen = withStyleSheet(Promise.resolve('screen'), 'styles/profile')
  links()[0]!.dispatchEvent(new Event('error'))
  expect(await screen).toBe('screen')
  await vi.runAllTimersAsync()
  // The retry fails too, and must not schedule a third attempt. Failed links stay in the document,
  // so their number counts the attempts.
  links()[1]!.dispatchEvent(new Event('error'))
  await vi.runAllTimersAsync()
  expect(links()).toHaveLength(2)
})

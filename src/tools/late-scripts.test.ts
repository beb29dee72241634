// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { withStyleSheet } from './late-scripts'

test('a screen shows without its style sheet if that never arrives', async () => {
  vi.useFakeTimers()
  // jsdom doesn't load style sheets.
  const screen = withStyleSheet(Promise.resolve('screen'), 'styles/order')
  await vi.runAllTimersAsync()
  expect(await Promise.race([screen, 'nothing'])).toBe('screen')
})

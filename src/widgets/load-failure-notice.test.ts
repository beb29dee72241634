// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { watchFrameLoading } from './load-failure-notice'

test('a page counts as absent after a while in which it could have come, and not after a phone’s sleep', () => {
  vi.useFakeTimers()
  document.body.innerHTML = '<div><iframe></iframe></div>'
  const arrived = watchFrameLoading(document.querySelector('iframe')!)
  vi.setSystemTime(Date.now() + 60_000)
  vi.advanceTimersByTime(8000)
  expect(document.querySelector('button')).toBeNull()
  vi.advanceTimersByTime(8000)
  expect(document.querySelector('button')?.textContent).toBe('Try again')
  arrived()
  expect(document.querySelector('button')).toBeNull()
})

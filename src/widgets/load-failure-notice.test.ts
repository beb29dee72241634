// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { watchFrameLoading } from './load-failure-notice'

test('a message replaces a frame that doesn’t load in time', () => {
  vi.useFakeTimers()
  document.body.innerHTML = '<div><iframe></iframe></div>'
  const stopWatching = watchFrameLoading(document.querySelector('iframe')!)
  // The phone sleeps for a minute, which doesn't count as waiting.
  vi.setSystemTime(Date.now() + 60_000)
  // By the clock this timer fires a minute late, which is more than the 1000 ms allowed. So the
  // frame gets another 8000 ms, and the message appears only after the second wait.
  vi.advanceTimersByTime(8000)
  expect(document.querySelector('button')).toBeNull()
  vi.advanceTimersByTime(8000)
  expect(document.querySelector('button')?.textContent).toBe('Try again')
  stopWatching()
  expect(document.querySelector('button')).toBeNull()
})

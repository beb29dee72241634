// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { watchFrameLoading } from './load-failure-notice'

test('a message replaces a frame that doesn’t load while the phone is awake', () => {
  vi.useFakeTimers()
  document.body.innerHTML = '<div><iframe></iframe></div>'
  const stopWatching = watchFrameLoading(document.querySelector('iframe')!)
  vi.setSystemTime(Date.now() + 60_000)
  vi.advanceTimersByTime(8000)
  expect(document.querySelector('button')).toBeNull()
  vi.advanceTimersByTime(8000)
  expect(document.querySelector('button')?.textContent).toBe('Try again')
  stopWatching()
  expect(document.querySelector('button')).toBeNull()
})

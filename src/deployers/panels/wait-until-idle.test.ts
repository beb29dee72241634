// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { waitUntilIdle, watchActivity } from './wait-until-idle'

// `performance` is faked too, because the wait compares `performance.now()` with its deadlines.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval', 'performance'] }))
afterEach(() => void vi.useRealTimers())

test.each([
  ['as soon as the shopper is idle', 3000, 4500],
  ['after the longest wait if the page always scrolls by itself', Number.POSITIVE_INFINITY, 10_500],
])('the wait ends %s', async (_, scrollMs, endMs) => {
  watchActivity()
  const start = performance.now()
  const scrolling = setInterval(() => {
    if (performance.now() - start <= scrollMs) document.dispatchEvent(new Event('scroll'))
  }, 100)
  // Two scrolls happen first, so the shopper already counts as active when the wait starts.
  await vi.advanceTimersByTimeAsync(200)
  const onIdle = vi.fn()
  void waitUntilIdle().then(onIdle)
  await vi.advanceTimersByTimeAsync(2800)
  expect(onIdle).not.toHaveBeenCalled()
  // The wait checks every 250 ms from 200. After the last scroll at 3000, it ends at 4200; with
  // endless scrolling, at 10,200.
  await vi.advanceTimersByTimeAsync(endMs - 3000)
  expect(onIdle).toHaveBeenCalled()
  clearInterval(scrolling)
})

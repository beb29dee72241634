// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { waitUntilIdle, watchActivity } from './wait-until-idle'

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval', 'performance'] }))
afterEach(() => void vi.useRealTimers())

test.each([
  ['as soon as she rests', 3000, 4500],
  ['on a page that always moves by itself, too', Number.POSITIVE_INFINITY, 10_500],
])('what few shoppers open comes %s', async (_, until, latest) => {
  watchActivity()
  const start = performance.now()
  const scrolling = setInterval(() => {
    if (performance.now() - start <= until) document.dispatchEvent(new Event('scroll'))
  }, 100)
  await vi.advanceTimersByTimeAsync(200)
  const began = vi.fn()
  void waitUntilIdle().then(began)
  await vi.advanceTimersByTimeAsync(2800)
  expect(began).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(latest - 3000)
  expect(began).toHaveBeenCalled()
  clearInterval(scrolling)
})

// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { watchHeight } from './watch-height'

test('a height is told when it changes, and again while the frame has not followed', () => {
  vi.useFakeTimers()
  const heights = { element: 0, frame: 400 }
  const content = document.createElement('main')
  for (const growing of [content, document.body])
    Object.defineProperty(growing, 'offsetHeight', { get: () => heights.element })
  Object.defineProperty(window, 'innerHeight', { get: () => heights.frame })
  const told: number[] = []
  watchHeight(content, height => told.push(height))
  const wait = () => vi.advanceTimersByTime(600)

  wait()
  expect(told).toEqual([])
  heights.element = 500
  wait()
  expect(told).toEqual([500, 500])
  heights.frame = 540
  wait()
  heights.element = 510
  wait()
  expect(told).toEqual([500, 500, 510])

  // A site may leave it more room than it needs.
  heights.frame = 900
  vi.advanceTimersByTime(60_000)
  expect(told.length).toBeLessThan(20)
  vi.useRealTimers()
})

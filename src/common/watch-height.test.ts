// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { watchHeight } from './watch-height'

test('the content’s height is reported until the frame is as high as the content', () => {
  vi.useFakeTimers()
  const heights = { element: 0, frame: 400 }
  const content = document.createElement('main')
  // jsdom does no layout, so getters supply the heights.
  for (const growing of [content, document.body])
    Object.defineProperty(growing, 'offsetHeight', { get: () => heights.element })
  Object.defineProperty(window, 'innerHeight', { get: () => heights.frame })
  const reportedHeights: number[] = []
  watchHeight(content, height => reportedHeights.push(height))
  const wait = () => vi.advanceTimersByTime(600)

  wait()
  expect(reportedHeights).toEqual([])
  heights.element = 500
  wait()
  // The content is 100 pixels higher than the frame, more than the 64 allowed, so both checks
  // within 600 ms report it.
  expect(reportedHeights).toEqual([500, 500])
  heights.frame = 540
  wait()
  heights.element = 510
  wait()
  // With the frame at 540, a gap of 40 brings no repeat. The changed height 510 is reported once.
  expect(reportedHeights).toEqual([500, 500, 510])

  // The reports must end even if the site's own styles keep the frame higher than its content.
  heights.frame = 900
  // These are 200 checks, but only ten may repeat the height: 3 + 10 = 13 reports.
  vi.advanceTimersByTime(60_000)
  expect(reportedHeights.length).toBeLessThan(20)
  vi.useRealTimers()
})

/*
 * Runs the container functions with a window 1200 or 400 px wide and compares the sizes with
 * worked-out numbers. The parent's type decides whether a container's own width counts.
 */
import { expect, test } from 'vitest'
import { containerStyle, contentWidth } from './container-measures'

/** What a store sets for a container that is half as wide as the container around it. */
const HALF_WIDTH_PARAMS = { width: 50, height: 30, padding_left: 12 }

test('a container has its own width and height only in a row or in tiles', () => {
  const padded = { 'padding-left': '12px', 'padding-right': undefined }
  const sized = { width: '50%', height: '30vw', '--pm-gutter': '4px' }
  expect(containerStyle(HALF_WIDTH_PARAMS, 'tiles', 400)).toEqual({ ...sized, ...padded })
  expect(containerStyle(HALF_WIDTH_PARAMS, 'vertical_list', 400)).toEqual(padded)
})

// In tiles, 50% of 1000 px less 12 px of padding leaves 488; a vertical list ignores the width, so
// 1000 - 12 = 988. In the 1200 px window `desktop_width` wins over `width`, which gives 333.
test.each([
  [HALF_WIDTH_PARAMS, 'tiles', 488],
  [HALF_WIDTH_PARAMS, 'vertical_list', 988],
  [{ width: 100, desktop_width: '33.3' }, 'horizontal_list', 333],
  [{ width: '300px', padding_right: 8 }, 'tiles', 292],
  [{ width: 'auto' }, 'tiles', 1000],
] as const)(
  'a container with %j, in a %s that is 1000 px wide, has %d px for its content',
  (params, within, expected) => {
    expect(contentWidth(params, within, 1200, 1000)).toBeCloseTo(expected)
  },
)

/*
 * Checks that a text keeps its wanted colour on a background with enough contrast and otherwise
 * turns black or white, first in `legibleOn` alone and then in the style sheet that `colorSheet`
 * builds from a store's colours.
 */
import { expect, test } from 'vitest'
import { colorSheet, DEFAULT_COLORS } from './color-scheme-sheet'
import { legibleOn } from './legible-color'

// White on #f2c14e has a contrast of about 1.05 / 0.63 = 1.7, less than 3, so black replaces it.
// No luminance is worked out for "tomato", so the wanted colour stays.
test.each([
  ['#7a2335', 'white', 'white'],
  ['#e60e64', '#ffffff', '#ffffff'],
  ['#f2c14e', 'white', 'black'],
  ['#fff', '#f2c14e', 'black'],
  ['#14242b', '#1b3038', 'white'],
  ['tomato', 'white', 'white'],
])('on %s a text that is to be %s is %s', (background, wanted, shown) => {
  expect(legibleOn(background, wanted)).toBe(shown)
})

test('a store with pale buttons has texts on them that can be read', () => {
  const sheet = colorSheet({ ...DEFAULT_COLORS, pm_main_alt: '#f2c14e' })
  expect(sheet).toContain('.pm-btn { background-color: #f2c14e; color: black !important }')
  expect(sheet).toContain(':hover { background-color: #f2c14e; color: black }')
  expect(sheet).toContain('.pm-primary-alt-color { color: #f2c14e !important }')
})

/*
 * Checks that texts reach a contrast of 4.5 on their background, first by turning to white or
 * black, then by shading the store's own colour, and last in a whole style sheet.
 */
import { expect, test } from 'vitest'
import { colorSheet, DEFAULT_COLORS } from './color-scheme-sheet'
import { legibleOn, shadeOn } from './legible-color'

// On #e60e64 the contrast of #ddd is about 3.4, which is too little, while white just passes with
// about 4.55.
test.each([
  ['#7a2335', 'white', 'white'],
  ['#e60e64', '#ffffff', '#ffffff'],
  ['#e60e64', '#ddd', 'white'],
  ['#f2c14e', 'white', 'black'],
  ['#fff', '#f2c14e', 'black'],
  ['#14242b', '#1b3038', 'white'],
  ['tomato', 'white', 'white'],
])('on %s a text that is to be %s is %s', (background, wanted, shown) => {
  expect(legibleOn(background, wanted)).toBe(shown)
})

// On white, #f2c14e moves towards black in steps of 5% and passes at 45%: its red falls from 242
// to 133.
test.each([
  ['#fff', '#7a2335', '#7a2335'],
  ['white', '#f2c14e', 'rgb(133 106 43)'],
  ['#181818', '#4a1420', 'rgb(155 126 132)'],
  ['#808080', '#808080', 'rgb(19 19 19)'],
  ['#fff', 'gold', 'gold'],
])('a store’s colour reads on %s: %s becomes %s', (background, color, shade) => {
  expect(shadeOn(background, color)).toBe(shade)
})

test('a store with pale colours has texts that can be read', () => {
  const sheet = colorSheet({ ...DEFAULT_COLORS, pm_main_alt: '#f2c14e' })
  expect(sheet).toContain('.pm-btn { background-color: #f2c14e; color: black !important }')
  expect(sheet).toContain(':hover { background-color: #f2c14e; color: black }')
  expect(sheet).toContain(':root { --pm-primary: #e60e64; --pm-primary-alt: #f2c14e;')
  expect(sheet).toMatch(/\.pm-header-background\) { color: black; .*--pm-primary-alt: rgb\(133/)
})

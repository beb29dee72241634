// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { mount } from '../view/redraw'
import { Stars } from './stars'

// For the fourth star, 3.4 leaves 0.4, which is under 0.5 and counts as empty. At 4.96 the fifth
// gets 0.96, still half.
test.each([
  [3.5, '***+-'],
  [3.4, '***--'],
  [3.6, '***+-'],
  [4.96, '****+'],
  [5, '*****'],
  [0, '-----'],
  [undefined, '-----'],
])('a rating of %s', (rating, stars) => {
  const page = document.createElement('p')
  mount(() => <Stars rating={rating} />, page)
  // Half stars have the class `full` too, so `half` decides.
  const shapes = [...page.querySelectorAll('i')].map(({ classList }) =>
    classList.contains('empty') ? '-' : classList.contains('half') ? '+' : '*',
  )
  expect(shapes.join('')).toBe(stars)
})

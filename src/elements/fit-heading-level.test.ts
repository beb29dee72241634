// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { fitHeadingLevel } from './fit-heading-level'

// The first row's h2 follows the heading, so it doesn't count and the h1 is the nearest heading
// above. Null means that the function leaves the heading without an `aria-level`.
test.each([
  ['right below the page’s title', '<h1></h1><p class="pm-view"><b id="it"></b></p><h2></h2>', '2'],
  ['in a section of the page', '<h1></h1><h2></h2><p class="pm-view"><b id="it"></b></p>', null],
  ['below an h2 of our own', '<h1></h1><div class="pm-view"><h2></h2><b id="it"></b></div>', null],
])('an element’s h3 %s skips no heading level', (_, page, level) => {
  document.body.innerHTML = page
  const heading = document.getElementById('it')!
  fitHeadingLevel(heading)
  expect(heading.getAttribute('aria-level')).toBe(level)
})

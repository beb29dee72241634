// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { mount } from '../view/redraw'
import { highlight } from './highlight'

// In the second case the expression is `(a|ab)`: the first alternative that matches wins, so `b`
// stays unmarked. Unescaped, the `(` of the third would make `RegExp` throw.
test.each([
  ['Red Wine', 'wine', 'Red <span class="highlighted">Wine</span>'],
  ['ab', 'a ab', '<span class="highlighted">a</span>b'],
  ['1+1 <b>', '1+1 (', '<span class="highlighted">1+1</span> &lt;b&gt;'],
  ['Red Wine', '  ', 'Red Wine'],
  [undefined, 'wine', ''],
])('%s, searched for with "%s"', (text, phrase, markup) => {
  const page = document.createElement('p')
  mount(() => highlight(text, phrase), page)
  expect(page.innerHTML).toBe(markup)
})

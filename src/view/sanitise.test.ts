// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { sanitise } from './sanitise'

// Each row holds a test name, the markup and the expected result. Where the third value is
// `undefined`, the default `shown = markup` applies, so that markup must come back unchanged.
test.each([
  [
    'formatting stays',
    '<p style="text-align: center"><b>Dry</b>, from <i>Oakmoor</i></p><ul><li>Plum</li></ul><img src="https://cdn.example/1.png" alt="">',
    undefined,
  ],
  [
    'scripts are removed',
    'A<script>alert(1)</script><img src="x" onerror="alert(1)"><svg onload="alert(1)"></svg>',
    'A<img src="x" alt=""><svg></svg>',
  ],
  [
    'drawings stay, without their links',
    '<svg viewBox="0 0 2 2"><a xlink:href="https://evil.example"><path d="M0 0h2"></path></a></svg>',
    '<svg viewBox="0 0 2 2"><a><path d="M0 0h2"></path></a></svg>',
  ],
  ['script addresses are removed', '<a href="java\nscript:alert(1)">Buy</a>', '<a>Buy</a>'],
  [
    'form fields are removed',
    '<form action="https://evil.example">Card: <input name="card"></form>',
    'Card: ',
  ],
  [
    'style sheets and ids are removed',
    '<style>body{display:none}</style><p id="cart">A</p>',
    '<p>A</p>',
  ],
  [
    'links open in a new tab',
    '<a href="https://shop.example" target="_top">Shop</a>',
    '<a href="https://shop.example" target="_blank" rel="noopener">Shop</a>',
  ],
  [
    'links to the hash, which would change the screen, are removed',
    '<a href="#top">Up</a>',
    '<a>Up</a>',
  ],
  [
    'styles that could cover the shop are removed',
    '<a style="position: fixed !important; color: red; margin: -9px 4px">A</a><svg overflow="visible"></svg><dialog open>B</dialog>',
    '<a style="color: red;">A</a><svg></svg>B',
  ],
  [
    'mail and telephone links stay as they are',
    '<a href="mailto:june@shop.example">Write</a><a href="tel:4015550142">Call</a>',
    undefined,
  ],
])('%s', (_, markup, shown = markup) => {
  // The comparison is by exact string, so attribute order and spacing count. Removing a property
  // writes the whole style again: `color: red` comes back as `color: red;`, while an untouched
  // `text-align: center` gets no semicolon.
  expect(sanitise(markup)).toBe(shown)
})

// The hooks run here too, after the attributes are filtered. That is why the link has `target` and
// `rel`, though `ALLOWED_ATTR` lists neither.
test('a review, which anybody can write, loses its styles', () => {
  const review =
    '<a class="pm-layer" style="color: red" href="https://evil.example">Pay <b>here</b></a>'
  // A forbidden tag goes but its text would stay, so the cell is empty: table and drawing then
  // leave nothing behind the link.
  const wide = '<table width="3000" align="right"><tr><td></td></tr></table>'
  expect(sanitise(`${review}${wide}<svg><path d="M0 0h2"></path></svg>`, true)).toBe(
    '<a href="https://evil.example" target="_blank" rel="noopener">Pay <b>here</b></a>',
  )
})

// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from 'vitest'
import { color_scheme } from './color-scheme'

// The colours and the style element are kept in modules, so they outlast a test. The reset puts
// the colours back without writing a sheet, and emptying the body merely detaches the element,
// which the next update appends again.
beforeEach(() => {
  color_scheme.resetColorScheme()
  document.body.innerHTML = ''
})

/**
 * Collects all matches, so that a second style sheet added by mistake would make the checks of its
 * place fail.
 */
const sheets = () => [...document.querySelectorAll('#pellmora-color-scheme')]
const sheetText = () => sheets()[0]?.textContent ?? ''

test('without colours the style sheet has the default ones, and stands at the end of the page', () => {
  document.body.innerHTML = '<main></main>'
  color_scheme.updateFromConfig()
  expect(document.body.lastElementChild?.firstElementChild).toBe(sheets()[0])
  expect(sheetText()).toContain('.pm-primary-background { background-color: #e60e64 }')
  expect(sheetText()).not.toContain('$PM')
})

test('an update changes only the given colours, and the style sheet stands in the page’s first footer', () => {
  document.body.innerHTML = '<footer id="first"></footer><footer></footer>'
  color_scheme.update({ id: 'config', pm_yellow: 'gold' })
  // The gold of the first call must outlast this one, whose main_color is empty.
  color_scheme.updateFromConfig({ alt_color: 'navy', main_color: '' })
  expect(sheets().map(style => style.parentElement?.id)).toEqual(['first'])
  expect(sheetText()).toContain(
    '.button-pellmora:active { background-color: gold; color: #ffffff }',
  )
  expect(sheetText()).toContain(
    '.pm-toggle-button-alt:hover { background-color: white; border-color: navy',
  )
})

test('a page that a merchant’s router builds anew keeps its colours', async () => {
  // Imported only here, because this starts an observer on the document that stays for the later
  // tests.
  await import('./lasting-colors')
  document.body.innerHTML = '<footer>Our last words</footer>'
  color_scheme.update({ pm_header: 'navy' })
  document.body.innerHTML = '<pm-tile class="pm-view"></pm-tile><footer id="next"></footer>'
  // Mutation observers run as microtasks, so one turn is enough for the sheet to return. The
  // observer acts only because the new body has a .pm-view element.
  await Promise.resolve()
  expect(sheets().map(style => style.parentElement?.id)).toEqual(['next'])
  expect(sheetText()).toContain('.pm-header-color { color: navy }')
})

test('an unknown colour key is logged, and the other colours still apply', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {})
  // Plain objects inherit toString, so only a check of own keys refuses it. The id is passed over
  // without a log.
  color_scheme.update({ id: '1', toString: 'red', pm_header: 'tan' } as never)
  expect(error.mock.calls).toEqual([['Got an unknown color key', 'toString']])
  expect(sheetText()).toContain('.pm-header-color { color: tan }')
  error.mockRestore()
})

test.each(['red } * { display: none', 'url(//spy.example)', 'red; position: fixed', 'rgb(1,2,3'])(
  'a text that isn’t a colour stays out of the style sheet: %s',
  text => {
    color_scheme.update({ pm_header: text, pm_merchant_name_color: 'rgb(0 0 0 / 50%)' })
    // The store keeps the raw text. It is dropped only when the sheet is written, which leaves an
    // empty value that browsers ignore.
    expect(color_scheme.getColor('pm_header')).toBe(text)
    expect(sheetText()).toContain('.pm-header-color { color:  }')
    expect(sheetText()).toContain('.pm-merchant-name-color { color: rgb(0 0 0 / 50%) }')
  },
)

test('a colour that isn’t a text is ignored', () => {
  color_scheme.update({ pm_header: null, pm_yellow: 7, pm_main_alt: 'tan' })
  expect(color_scheme.getColorScheme()).toMatchObject({
    pm_header: '#ffffff',
    pm_yellow: '#e60e64',
    pm_main_alt: 'tan',
  })
})

test('a reset restores the default colours, which the page shows after the next update', () => {
  color_scheme.update({ pm_main_alt: 'navy' })
  const shown = sheetText()
  color_scheme.resetColorScheme()
  expect(sheetText()).toBe(shown)
  expect(color_scheme.getColor('pm_main_alt')).toBe('#e60e64')
  expect(color_scheme.getColor('constructor')).toBeUndefined()
  const colors = color_scheme.getColorScheme()
  // The returned object is a copy, so writing to it leaves the store's colours alone.
  colors.pm_white = 'black'
  expect(color_scheme.getColor('pm_white')).toBe('white')
})

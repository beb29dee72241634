// @vitest-environment jsdom
import { expect, test } from 'vitest'
import { createColorSheet } from './color-scheme-sheet'
import { DEFAULT_COLORS } from './default-colors'
import { contrast, rgbOf } from './rgb'

/** Reads the CSS variables that the style sheet sets for an element. */
function propertiesOf(sheet: string, selector: string) {
  // Takes the first line whose selector part contains the text. This relies on each rule being on
  // one line, and on the background and button rules coming before the template's rules.
  const rule = sheet.split('\n').find(line => line.split('{')[0]!.includes(selector))!
  const pairs = rule.matchAll(/(--pm-[a-z-]+): ([^;}]+)/g)
  return Object.fromEntries([...pairs].map(([, name, value]) => [name, value!.trim()]))
}

/** The colour that results where a see-through colour lies on a background. */
function blend(ground: string, overlay: string) {
  // The fourth number is a percentage: at 10, a part of 200 under an overlay part of 0 becomes 200
  // + (0 - 200) * 0.1 = 180.
  const [red, green, blue, share] = overlay.match(/[\d.]+/g)!.map(Number)
  return rgbOf(ground)!.map((part, at) => part + ([red, green, blue][at]! - part) * (share! / 100))
}

test('with any colours of a store, texts and outlines have enough contrast on every surface', () => {
  // A fixed seed gives the same 300 stores in each run, so a failure can be repeated.
  let seed = 7
  const anyColor = () => {
    seed = (seed * 48271) % 0x7fffffff
    // The first number is 7 * 48271 = 337897, which is 527e9 in hex. Without the padding to
    // `#0527e9` it would have only five digits.
    return `#${(seed % 0x1000000).toString(16).padStart(6, '0')}`
  }
  const unreadable: string[] = []
  for (let store = 0; store < 300; store++) {
    const colors = { pm_black: anyColor(), pm_yellow: anyColor(), pm_main_alt: anyColor() }
    const sheet = createColorSheet({ ...DEFAULT_COLORS, ...colors, pm_header: anyColor() })
    // The colon and the cut-off names matter: `.pm-primary-b` can't match
    // `.pm-primary-alt-background`, whose rule has another colour.
    for (const surface of ['.pm-view:', '.pm-header-b', '.pm-primary-b', '.pm-stage']) {
      const properties = propertiesOf(sheet, surface)
      const [ground, paper, tint] = ['ground', 'paper', 'tint'].map(
        name => properties[`--pm-${name}`]!,
      )
      // Texts must be legible on four colours: ground and paper, each plain and under the tint.
      const grounds = [ground!, paper!].flatMap(one => [rgbOf(one)!, blend(one, tint!)])
      const check = (name: string, enough: number, on = grounds) => {
        const color = rgbOf(properties[`--pm-${name}`]!)!
        if (on.some(one => contrast(one, color) < enough))
          unreadable.push(`${name} on ${surface} of ${Object.values(colors)}`)
      }
      for (const name of ['ink', 'soft', 'primary', 'primary-alt', 'error', 'success', 'warning'])
        check(name, 4.5)
      check('edge', 3, [rgbOf(ground!)!, rgbOf(paper!)!])
    }
    // The brackets pick the button rules. `.pm-btn,` alone would first find the `:not(…)` list of
    // a background rule.
    for (const button of ['.pm-view)', '(.pm-btn,']) {
      const { '--pm-fill': fill, '--pm-on-fill': text } = propertiesOf(sheet, button)
      if (contrast(rgbOf(fill!)!, rgbOf(text!)!) < 4.5) unreadable.push(`${button} of ${fill}`)
    }
  }
  expect(unreadable).toEqual([])
})

test('a text colour that can’t be read on the store’s colour is replaced', () => {
  const sheet = createColorSheet({ ...DEFAULT_COLORS, pm_main_alt: '#f2c14e', pm_black: '#1b3038' })
  expect(sheet).toContain('.pm-btn { background-color: #f2c14e; color: #1b3038 !important }')
  // Here the store's background is the very text colour that failed, so it can't be the
  // replacement.
  expect(sheet).toContain('.button-pellmora:active { background-color: #e60e64; color: #000000 }')
})

test('on a white element of a dark store, the text is dark even if the store’s main colour is white', () => {
  const colors = { pm_black: '#101010', pm_yellow: '#ffffff' }
  const style = document.head.appendChild(document.createElement('style'))
  style.textContent = createColorSheet({ ...DEFAULT_COLORS, ...colors })
  // The dialog matches the rules for `pm_black` and `pm_white`. `:where` gives both zero
  // specificity, so the later one, `pm_white`, must win.
  document.body.innerHTML = '<dialog class="pm-view pm-white-background"></dialog>'
  const ground = getComputedStyle(document.querySelector('dialog')!).getPropertyValue('--pm-ground')
  expect(ground).toBe('#ffffff')
})

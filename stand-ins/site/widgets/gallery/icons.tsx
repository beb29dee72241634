import { Piece } from './piece'

/** The names of each icon, as the style sheet has them: with a picture of its own, or its place in a shared one. */
const ICONS = [...document.styleSheets]
  .flatMap(sheet => [...sheet.cssRules])
  .filter(
    ({ cssText }) => /--pm-icon: ?url|mask-position/.test(cssText) && !/mask-size/.test(cssText),
  )
  .map(rule => (rule as CSSStyleRule).selectorText.match(/(fa|pm-icon)-[a-z-]+/g) ?? [])

export function Icons() {
  return (
    <Piece title="Icons" wide>
      <ul class="gallery-icons">
        {[...ICONS, ['fa-unheard-of']].map(names => (
          <li key={names[0]}>
            <i class={`fa ${names[0]}`} />
            <span class="pm-note">{names.join(' ')}</span>
          </li>
        ))}
      </ul>
    </Piece>
  )
}

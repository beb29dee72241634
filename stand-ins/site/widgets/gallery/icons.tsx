import { Piece } from './piece'

/** The names of each icon, as the style sheet has them. */
const ICONS = [...document.styleSheets]
  .flatMap(sheet => [...sheet.cssRules])
  .filter(rule => /--pm-icon: ?url/.test(rule.cssText))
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

import { GalleryPiece } from './piece'

/**
 * The names of each icon, like “fa-clock fa-clock-o”, as the style sheets have them: with a picture of its
 * own, or its place in a shared one. Several of the gallery’s sheets have the same icons.
 */
const allNames = [...document.styleSheets]
  .flatMap(sheet => [...sheet.cssRules])
  .filter(
    ({ cssText }) => /--pm-icon: ?url|mask-position/.test(cssText) && !/mask-size/.test(cssText),
  )
  .map(rule => (rule as CSSStyleRule).selectorText.match(/(fa|pm-icon)-[a-z-]+/g) ?? [])
const ICONS = [...new Map(allNames.map(names => [names[0], names])).values()]

export function Icons() {
  return (
    <GalleryPiece title="Icons" wide>
      <ul class="gallery-icons">
        {[...ICONS, ['fa-unheard-of']].map(names => (
          <li key={names[0]}>
            <i class={`fa ${names[0]}`} />
            <span class="pm-note">{names.join(' ')}</span>
          </li>
        ))}
      </ul>
    </GalleryPiece>
  )
}

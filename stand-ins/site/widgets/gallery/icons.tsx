import { GallerySection } from './gallery-section'

/**
 * The names of each icon, such as "fa-clock fa-clock-o", from the style sheets. An icon is repeated here if
 * several style sheets contain it.
 */
const iconNames = [...document.styleSheets]
  .flatMap(sheet => [...sheet.cssRules])
  .filter(
    ({ cssText }) => /--pm-icon: ?url|mask-position/.test(cssText) && !/mask-size/.test(cssText),
  )
  .map(rule => (rule as CSSStyleRule).selectorText.match(/(fa|pm-icon)-[a-z-]+/g) ?? [])
const ICONS = [...new Map(iconNames.map(names => [names[0], names])).values()]

export function IconSamples() {
  return (
    <GallerySection title="Icons" wide>
      <ul class="gallery-icons">
        {[...ICONS, ['fa-unheard-of']].map(names => (
          <li key={names[0]}>
            <i class={`fa ${names[0]}`} />
            <span class="pm-note">{names.join(' ')}</span>
          </li>
        ))}
      </ul>
    </GallerySection>
  )
}

import { SampleSection } from './sample-section'

/** Each icon can have several names, such as "fa-clock" and "fa-clock-o". */
const namesOfEachIcon = [...document.styleSheets]
  .flatMap(sheet => [...sheet.cssRules])
  .filter(
    ({ cssText }) => /--pm-icon: ?url|mask-position/.test(cssText) && !/mask-size/.test(cssText),
  )
  .map(rule => (rule as CSSStyleRule).selectorText.match(/(fa|pm-icon)-[a-z-]+/g) ?? [])
// Several style sheets can contain the same icon.
const uniqueIconNames = [...new Map(namesOfEachIcon.map(names => [names[0], names])).values()]

export function IconSamples() {
  return (
    <SampleSection title="Icons" wide>
      <ul class="gallery-icons">
        {[...uniqueIconNames, ['fa-unheard-of']].map(names => (
          <li key={names[0]}>
            <i class={`fa ${names[0]}`} />
            <span class="pm-note">{names.join(' ')}</span>
          </li>
        ))}
      </ul>
    </SampleSection>
  )
}

import { COLOR_SCHEME_TEMPLATE } from './color-scheme-template'
import { type ColorSchemeMap, DEFAULT_COLORS } from './default-colors'
import { contrast, hexOf, type Rgb, rgbOf, textColorOn } from './rgb'
import {
  type CssDeclarations,
  getPictureBackground,
  type StoreColors,
  variablesForBackground,
  variablesForButton,
} from './surface'

/** A colour is one word ("#fff", "red") or one function ("rgb(0 0 0 / 50%)"). */
const ONE_COLOR_PATTERN = /^\s*(#?\w+|(?!url)[\w-]+\([\w\s.,%/+#-]*\))\s*$/i

/** A rule that sets a background and the colour of the text on it. */
const TEXT_ON_BACKGROUND_PATTERN = /(background-color: ([^;{}!]+)[^{}]*; color: )([^;{}!]+)/g

/** Selects the buttons that are filled with the store's second colour, `pm_main_alt`. */
const SECOND_COLOR_BUTTONS = '.pm-btn, .pm-btn-important, .button-pellmora-alt, .in-cart'

/**
 * Selects the elements that have a colour of the store as their background. Texts on these elements get
 * colours that can be read there. If an element matches several selectors, the last selector counts.
 *
 * Never add `:root`: the browser would restyle the merchant's whole page for each new CSS variable.
 */
const BACKGROUND_SELECTORS = {
  // Without buttons: a filled button has its own text colour, and an outlined button has no background.
  pm_main_alt: `.pm-primary-alt-background:not(.pm-unfilled, ${SECOND_COLOR_BUTTONS})`,
  pm_yellow: '.pm-primary-background, .chat-button',
  pm_black:
    '.pm-view:not(.pm-view *), .pm-secondary-background, .pm-pane, .gift-modal-container .pm-popup, .pellmora-container-background-color',
  pm_background_alt: '.pm-secondary-alt-background',
  // Not in our own screens (`.pm-view`), where these elements can have a dark background.
  pm_white: ':is(.pm-white-background, .pm-white-background-important):not(.pm-view *)',
  pm_header: '.pm-header-background',
}

/**
 * Writes the style sheet for a store's colours. A setting that isn't a colour is left out, because it could
 * add any rules to the page.
 */
export function createColorSheet(scheme: Readonly<ColorSchemeMap>): string {
  const colors = { ...scheme }
  for (const key of Object.keys(colors) as (keyof ColorSchemeMap)[])
    if (!ONE_COLOR_PATTERN.test(colors[key])) colors[key] = ''

  const rgbFor = (key: keyof ColorSchemeMap) => rgbOf(colors[key]) ?? rgbOf(DEFAULT_COLORS[key])!
  const storeColors = {
    background: rgbFor('pm_black'),
    main: rgbFor('pm_yellow'),
    second: rgbFor('pm_main_alt'),
    muted: rgbFor('pm_background_alt'),
  }
  const rules = COLOR_SCHEME_TEMPLATE.replace(
    /\$PM-([a-z-]+)/g,
    (_, name: string) => colors[`pm_${name.replaceAll('-', '_')}` as keyof ColorSchemeMap],
  ).replace(
    TEXT_ON_BACKGROUND_PATTERN,
    (_, before, background, text) => `${before}${getReadableColor(background, text, storeColors)} `,
  )
  return [
    ...formatBackgroundRules(storeColors, rgbFor),
    formatRule('.pm-view', variablesForButton(storeColors.main, storeColors)),
    formatRule(SECOND_COLOR_BUTTONS, variablesForButton(storeColors.second, storeColors)),
    rules,
  ].join('\n')
}

/**
 * Writes the rules for elements with a coloured background. Only neighbours with the same colour share a rule,
 * because the order of the selectors counts.
 */
function formatBackgroundRules(
  storeColors: StoreColors,
  rgbFor: (key: keyof ColorSchemeMap) => Rgb,
) {
  const rules: { color: Rgb; selectors: string[] }[] = []
  const add = (color: Rgb, selector: string) => {
    const last = rules.at(-1)
    if (last && hexOf(last.color) === hexOf(color)) last.selectors.push(selector)
    else rules.push({ color, selectors: [selector] })
  }
  for (const [key, selector] of Object.entries(BACKGROUND_SELECTORS))
    add(rgbFor(key as keyof ColorSchemeMap), selector)
  add(getPictureBackground(storeColors), '.pm-stage')
  return rules.map(({ color, selectors }) =>
    formatRule(selectors.join(), {
      color: 'var(--pm-ink)',
      ...variablesForBackground(color, storeColors),
    }),
  )
}

/** Returns the text's colour, or a colour that can be read if the text's colour can't. */
function getReadableColor(background: string, text: string, storeColors: StoreColors) {
  const [backgroundRgb, textRgb] = [rgbOf(background.trim()), rgbOf(text.trim())]
  if (!backgroundRgb || !textRgb || contrast(backgroundRgb, textRgb) >= 4.5) return text.trim()
  return hexOf(textColorOn(backgroundRgb, storeColors.background))
}

function formatRule(selector: string, properties: CssDeclarations) {
  const declarations = Object.entries(properties).map(([name, value]) => `${name}: ${value}`)
  return `:where(${selector}) { ${declarations.join('; ')} }`
}

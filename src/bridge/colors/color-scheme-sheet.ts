import { COLOR_SCHEME_TEMPLATE } from './color-scheme-template'
import { type ColorSchemeMap, DEFAULT_COLORS } from './default-colors'
import { contrast, hexOf, type Rgb, rgbOf, textColorOn } from './rgb'
import {
  fillProperties,
  type Properties,
  pictureBackground,
  type StoreColors,
  surfaceProperties,
} from './surface'

/** A colour is one word ("#fff", "red") or one function ("rgb(0 0 0 / 50%)"). */
const COLOR = /^\s*(#?\w+|(?!url)[\w-]+\([\w\s.,%/+#-]*\))\s*$/i

/** A rule that sets a background and the colour of the text on it. */
const TEXT_ON_BACKGROUND = /(background-color: ([^;{}!]+)[^{}]*; color: )([^;{}!]+)/g

/** In these a filled button has the alternative colour. */
const ALT_FILLED = '.pm-btn, .pm-btn-important, .button-pellmora-alt, .in-cart'

/** What has each of the backgrounds. Later ones win, as their backgrounds do. */
const SURFACES = {
  // A button is filled on its own, and outlined on what it stands.
  pm_main_alt: `.pm-primary-alt-background:not(.pm-unfilled, ${ALT_FILLED})`,
  pm_yellow: '.pm-primary-background, .chat-button',
  pm_black:
    '.pm-view:not(.pm-view *), .pm-secondary-background, .pm-pane, .gift-modal-container .pm-popup, .pellmora-container-background-color',
  pm_background_alt: '.pm-secondary-alt-background',
  // In our own views white means paper, which a dark store has dark.
  pm_white: ':is(.pm-white-background, .pm-white-background-important):not(.pm-view *)',
  pm_header: '.pm-header-background',
}

/**
 * The style sheet in a store's colours. Only colours get into it: any other text would reach beyond
 * its own declaration, so its place stays empty, which voids that declaration alone.
 */
export function colorSheet(given: Readonly<ColorSchemeMap>): string {
  const colors = { ...given }
  for (const key of Object.keys(colors) as (keyof ColorSchemeMap)[])
    if (!COLOR.test(colors[key])) colors[key] = ''

  const measured = (key: keyof ColorSchemeMap) => rgbOf(colors[key]) ?? rgbOf(DEFAULT_COLORS[key])!
  const store = {
    ground: measured('pm_black'),
    main: measured('pm_yellow'),
    alt: measured('pm_main_alt'),
    quiet: measured('pm_background_alt'),
  }
  const rules = COLOR_SCHEME_TEMPLATE.replace(
    /\$PM-([a-z-]+)/g,
    (_, name: string) => colors[`pm_${name.replaceAll('-', '_')}` as keyof ColorSchemeMap],
  ).replace(
    TEXT_ON_BACKGROUND,
    (_, before, background, text) => `${before}${legibleOn(background, text, store)} `,
  )
  return [
    ...surfaceRules(store, measured),
    rule('.pm-view', fillProperties(store.main, store)),
    rule(ALT_FILLED, fillProperties(store.alt, store)),
    rules,
  ].join('\n')
}

/** Stores have few colours for many surfaces, so that equal ones share a rule. */
function surfaceRules(store: StoreColors, measured: (key: keyof ColorSchemeMap) => Rgb) {
  const classesOf = new Map<string, string[]>()
  const add = (color: Rgb, classes: string) => {
    const text = hexOf(color)
    classesOf.set(text, [...(classesOf.get(text) ?? []), classes])
  }
  for (const [key, classes] of Object.entries(SURFACES))
    add(measured(key as keyof ColorSchemeMap), classes)
  add(pictureBackground(store), '.pm-stage')
  return [...classesOf].map(([color, classes]) =>
    rule(classes.join(), { color: 'var(--pm-ink)', ...surfaceProperties(rgbOf(color)!, store) }),
  )
}

/** The wanted text colour where it can be read on a background, otherwise one that can. */
function legibleOn(background: string, text: string, store: StoreColors) {
  const [behind, wanted] = [rgbOf(background.trim()), rgbOf(text.trim())]
  if (!behind || !wanted || contrast(behind, wanted) >= 4.5) return text.trim()
  return hexOf(textColorOn(behind, store.ground))
}

function rule(selector: string, properties: Properties) {
  const declarations = Object.entries(properties).map(([name, value]) => `${name}: ${value}`)
  return `:where(${selector}) { ${declarations.join('; ')} }`
}

import { COLOR_SCHEME_TEMPLATE } from './color-scheme-template'
import { legibleOn, shadeOn, textOn } from './legible-color'

export const DEFAULT_COLORS = {
  pm_white: 'white',
  pm_header: '#ffffff',
  /** The secondary colour, which lies behind everything: white unless the store says otherwise. */
  pm_black: '#ffffff',
  /** The primary colour. */
  pm_yellow: '#e60e64',
  pm_main_alt: '#e60e64',
  pm_discount_banner_alt: '#fff',
  pm_merchant_name_color: '#000000',
  pm_background_alt: '#808080',
}

/** A store’s colours. `pm_black` and `pm_yellow` are names only: they hold any colour. */
export type ColorSchemeMap = Record<keyof typeof DEFAULT_COLORS, string>

/** A colour is one word ("#fff", "red") or one function ("rgb(0 0 0 / 50%)"). */
const COLOR = /^\s*(#?\w+|(?!url)[\w-]+\([\w\s.,%/+#-]*\))\s*$/i

/** A rule that sets a background and the colour of the text on it. */
const TEXT_ON_BACKGROUND = /(background-color: ([^;{}!]+)[^{}]*; color: )([^;{}!]+)/g

/** What has each of the backgrounds. */
const SURFACES = {
  pm_main_alt: '.pm-primary-alt-background, .pm-check:checked',
  pm_yellow: '.pm-primary-background, .pm-checkbox .pm-check:checked, .chat-button',
  pm_black: '.pm-secondary-background, .pm-pane, .gift-modal-container .pm-popup',
  pm_background_alt: '.pm-secondary-alt-background',
  pm_white: '.pm-white-background, .pm-white-background-important',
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

  const rules = COLOR_SCHEME_TEMPLATE.replace(
    /\$PM-([a-z-]+)/g,
    (_, name: string) => colors[`pm_${name.replaceAll('-', '_')}` as keyof ColorSchemeMap],
  ).replace(
    TEXT_ON_BACKGROUND,
    (_, rule, background, text) => `${rule}${legibleOn(background.trim(), text.trim())} `,
  )
  return surfaceRules(colors) + rules
}

/**
 * On each surface a text without a colour of its own is white or black, and the store's colours take
 * the shades in which they can be read there. Elsewhere they stay as they are.
 */
function surfaceRules(colors: ColorSchemeMap) {
  const texts = (shade: (color: string) => string) =>
    `--pm-primary: ${shade(colors.pm_yellow)}; --pm-primary-alt: ${shade(colors.pm_main_alt)}; ` +
    `--pm-secondary-alt: ${shade(colors.pm_background_alt)}; --pm-gray: ${shade('#ADADAD')}`

  const rules = Object.entries(SURFACES).map(([key, classes]) => {
    const background = colors[key as keyof ColorSchemeMap]
    const shades = texts(color => shadeOn(background, color))
    return `:where(${classes}) { color: ${textOn(background)}; ${shades} }`
  })
  return [
    `:root { ${texts(color => color)} }`,
    `:where(.pm-popup, .pm-card) { ${texts(color => shadeOn('white', color))} }`,
    ...rules,
  ].join('\n')
}

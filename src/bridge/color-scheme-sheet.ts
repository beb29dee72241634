import { COLOR_SCHEME_TEMPLATE } from './color-scheme-template'
import { legibleOn } from './legible-color'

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

/**
 * The style sheet in a store's colours. Only colours get into it: any other text would reach beyond
 * its own declaration, so its place stays empty, which voids that declaration alone.
 */
export function colorSheet(colors: Readonly<ColorSchemeMap>): string {
  return COLOR_SCHEME_TEMPLATE.replace(/\$PM-([a-z-]+)/g, (_, name: string) => {
    const color = colors[`pm_${name.replaceAll('-', '_')}` as keyof ColorSchemeMap]
    return COLOR.test(color) ? color : ''
  }).replace(
    TEXT_ON_BACKGROUND,
    (_, rule, background, text) => `${rule}${legibleOn(background.trim(), text.trim())} `,
  )
}

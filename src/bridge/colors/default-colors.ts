/** The colours of a store that has set none. */
export const DEFAULT_COLORS = {
  pm_white: 'white',
  /** The background of headers, and of the menus and footers that look like them. */
  pm_header: '#ffffff',
  /** The background of all screens, white by default. */
  pm_black: '#ffffff',
  /** The store's main colour. */
  pm_yellow: '#e60e64',
  /** The store's second colour, for most filled buttons. */
  pm_main_alt: '#e60e64',
  /** The text on a discount's badge. */
  pm_discount_banner_alt: '#fff',
  pm_merchant_name_color: '#000000',
  /** Less important texts, and a few backgrounds. */
  pm_background_alt: '#808080',
}

/** A store’s colours. Despite their names `pm_black` and `pm_yellow` can be any colour. */
export type ColorSchemeMap = Record<keyof typeof DEFAULT_COLORS, string>

/** The colours of a store that hasn't chosen any. */
export const DEFAULT_COLORS = {
  pm_white: 'white',
  /** The background of headers, and of the menus and footers that look like them. */
  pm_header: '#ffffff',
  /** Not black: the background of all screens, which is white by default. */
  pm_black: '#ffffff',
  /** Not yellow: the store's main colour. */
  pm_yellow: '#e60e64',
  /** The store's second colour, for most filled buttons. */
  pm_main_alt: '#e60e64',
  /** The text on a discount's badge. */
  pm_discount_banner_alt: '#fff',
  pm_merchant_name_color: '#000000',
  /** Mostly a text colour, despite the name: for less important texts. */
  pm_background_alt: '#808080',
}

/** A store's colours. Despite their names, `pm_black` and `pm_yellow` can be any colour. */
export type ColorSchemeMap = Record<keyof typeof DEFAULT_COLORS, string>

export const DEFAULT_COLORS = {
  pm_white: 'white',
  pm_header: '#ffffff',
  /** The secondary colour, the background of all screens: white unless the store sets another. */
  pm_black: '#ffffff',
  /** The primary colour. */
  pm_yellow: '#e60e64',
  pm_main_alt: '#e60e64',
  pm_discount_banner_alt: '#fff',
  pm_merchant_name_color: '#000000',
  pm_background_alt: '#808080',
}

/** A store’s colours. Despite their names `pm_black` and `pm_yellow` can be any colour. */
export type ColorSchemeMap = Record<keyof typeof DEFAULT_COLORS, string>

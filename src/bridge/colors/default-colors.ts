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

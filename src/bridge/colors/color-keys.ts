/** Our names of the colours, by the backend's names. */
const COLOR_KEYS: Readonly<Record<string, string>> = {
  alt_back_color: 'pm_background_alt',
  alt_color: 'pm_main_alt',
  alt_header: 'pm_header',
  background_color: 'pm_black',
  discount_banner_alt: 'pm_discount_banner_alt',
  main_color: 'pm_yellow',
  merch_name_color: 'pm_merchant_name_color',
  merchant_name_color: 'pm_merchant_name_color',
}

/** Replaces the backend's names of colours by ours: `main_color` becomes `pm_yellow`. */
export function convertColorScheme(
  colors: object | null | undefined,
): Record<string, string> | undefined {
  if (!colors) return undefined
  const set = Object.entries(colors).filter(([, color]) => color)
  return Object.fromEntries(set.map(([key, color]) => [COLOR_KEYS[key] ?? key, color]))
}

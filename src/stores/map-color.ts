import { color_scheme } from '../bridge/colors/color-scheme'
import { BLACK, hexOf, rgbOf, WHITE } from '../bridge/colors/rgb'
import { visibleShade } from '../bridge/colors/visible-shade'

/** What is marked on a map is in the store's colour. Maps are light: a yellow one gets darker there. */
export function mapColor(): string {
  const color = rgbOf(color_scheme.getColor('pm_main_alt') ?? '') ?? BLACK
  return hexOf(visibleShade([WHITE], color, 3))
}

import { color_scheme } from '../bridge/colors/color-scheme'
import { BLACK, hexOf, rgbOf, WHITE } from '../bridge/colors/rgb'
import { visibleShade } from '../bridge/colors/visible-shade'

/** The store's colour for marks on a map. Maps are light, so a light colour like yellow becomes darker. */
export function mapMarkColor(): string {
  const color = rgbOf(color_scheme.getColor('pm_main_alt') ?? '') ?? BLACK
  return hexOf(visibleShade([WHITE], color, 3))
}

import { color_scheme } from '../bridge/colors/color-scheme'
import { BLACK, rgbOf, textOf, WHITE } from '../bridge/colors/rgb'
import { seenOn } from '../bridge/colors/seen-on'

/** What is marked on a map is in the store's colour. Maps are light: a yellow one gets darker there. */
export function mapColor(): string {
  const color = rgbOf(color_scheme.getColor('pm_main_alt') ?? '') ?? BLACK
  return textOf(seenOn([WHITE], color, 3))
}

import { BLACK, hexOf } from '../../bridge/colors/rgb'
import type { MerchantRecord } from '../../client/records/merchant'
import type { MarkerIcon } from '../../outside/maps/map-marker'
import { format } from '../../tools/format'
import { mapMarkColor } from '../map-mark-color'

/**
 * SVG templates for a merchant's own pins, by the kind of store. "bar" is the pin of a bar, and "current_bar"
 * the pin of a bar that is selected.
 */
export type PinSvgTemplates = Readonly<Record<string, string>>

interface PinState {
  /** Whether the shopper has selected the store on the map. */
  isSelected: boolean
  canBuyHere: boolean
}

/** The width and height of a pin on the map, in px. */
const PIN_SIZE = 36
/** SVG paths: a pin, and a smaller shape inside. The space between the two is the pin's outline. */
const PIN_SHAPE =
  'M11.58 29.1C9.6 23.6 0 19.6 0 11.58a11.58 11.58 0 0 1 23.16 0c0 8.02-9.6 12.02-11.58 17.52z'
const INNER_SHAPE =
  'M11.58 25.3c2.6-4.6 9.9-7.6 9.9-13.72a9.9 9.9 0 0 0-19.8 0c0 6.12 7.3 9.12 9.9 13.72z'
/** SVG paths of the symbols inside the pins: a house, a cocktail glass, or knife and fork. */
const PIN_SYMBOLS = {
  store:
    'M11.58 5.4 4.9 11.4l1 1.1.9-.8v5.2h3.5v-3.6h2.56v3.6h3.5v-5.2l.9.8 1-1.1-2-1.8V6.6h-1.8v1.4z',
  bar: 'M5.6 6h11.96l-5.1 6v3.7h2.6v1.5H8.1v-1.5h2.6V12zm3.3 1.5 1.3 1.5h2.76l1.3-1.5z',
  restaurant:
    'M7 5.6h1.1v3.5h.7V5.6h1.1v3.5h.7V5.6h1.1v4.2c0 1-.6 1.8-1.5 2.1v5.5H8.5v-5.5C7.6 11.6 7 10.8 7 9.8zM16.2 5.6v11.8h-1.7v-4.6h-1.3c0-3.7.8-6.4 3-7.2z',
}

type PinSymbol = keyof typeof PIN_SYMBOLS

/** In the template, {0} is the colour of the pin's body, {1} of its outline and {2} of its symbol. */
const templateOf = (symbol: PinSymbol) =>
  `data:image/svg+xml;utf-8,<svg xmlns='http://www.w3.org/2000/svg' width='${PIN_SIZE}' height='${PIN_SIZE}' viewBox='0 0 23.159 29.102'><path fill='{0}' d='${PIN_SHAPE}'/><path fill='{1}' fill-rule='evenodd' d='${PIN_SHAPE}${INNER_SHAPE}'/><path fill='{2}' fill-rule='evenodd' d='${PIN_SYMBOLS[symbol]}'/></svg>`

const SYMBOL_OF_STORE_TYPE: Record<string, PinSymbol> = {
  'drinking places (alcoholic beverages)': 'bar',
  'restaurants and other eating places': 'restaurant',
}

/** A store's pin. It is filled if selected, and has the merchant's colour if the shopper can buy there. */
export function pinIcon(
  { merchant_type }: Pick<MerchantRecord, 'merchant_type'>,
  { isSelected, canBuyHere }: PinState,
  templates: PinSvgTemplates = {},
): MarkerIcon {
  const symbol = SYMBOL_OF_STORE_TYPE[merchant_type?.toLowerCase() ?? ''] ?? 'store'
  const keyParts = [
    isSelected && 'current',
    canBuyHere && symbol === 'store' && 'selectable',
    symbol,
  ]
  const template = templates[keyParts.filter(Boolean).join('_')] || templateOf(symbol)
  const color = encodeURIComponent(canBuyHere ? mapMarkColor() : hexOf(BLACK))
  const colors = isSelected ? [color, color, 'white'] : ['white', color, color]
  return { url: format(template, ...colors), size: PIN_SIZE }
}

import type {
  BadgeRecord,
  ProductOptionRecord,
  ProductRecord,
  SizeAndVintage,
} from '../client/records/product'
import { titleCase } from '../tools/capitalize'
import { isZero } from '../tools/is-zero'

type Option = ProductOptionRecord | null | undefined
type Size = NonNullable<SizeAndVintage['size']>

const INCOMPLETE_SIZE_TEXT = 'Size N/A'
const NO_SIZE_TEXT = 'Size not available'

/** A size like "6 pack 12oz Can", from `pack`, `quantity`, `measure` and `unit`. */
function sizeText({ pack, quantity, measure, unit }: Size): string {
  return [packAndAmountText({ pack, quantity, measure }), titleCase(unit)].filter(Boolean).join(' ')
}

/** A size without the container, like "6 pack 12oz" or "1.5L". */
function packAndAmountText({ pack, quantity, measure }: Size): string {
  const measureText = String(measure ?? '')
  const amount =
    quantity &&
    measureText &&
    `${quantity}${measureText.length === 1 ? measureText.toUpperCase() : measureText.toLowerCase()}`
  return [pack && String(pack).toLowerCase(), amount].filter(Boolean).join(' ')
}

/** Returns an option's text, like "2015 750ml Bottle"; empty if the store has no details of the option. */
export function productOption(option: Option, showNotAvailable = false): string {
  if (option?.option_str) return option.option_str
  const { vintage, size } = option?.option_params ?? {}
  const text = [vintage, size && sizeText(size)].filter(Boolean).join(' ')
  return text || (showNotAvailable ? NO_SIZE_TEXT : '')
}

/** "Barolo - 2015 750ml Bottle", for lists with several options of a product. Only the gallery has one now. */
export function nameWithOption(
  product: Pick<ProductRecord, 'name'> | null | undefined,
  option?: Option,
): string | undefined {
  return product ? [product.name, productOption(option)].filter(Boolean).join(' - ') : undefined
}

/**
 * Returns a text for all options of a product, like "3 Options (750ml Bottle)" with the size that they share.
 * For a product with only one option, it is that option's text.
 */
export function productOptions(
  product: Pick<ProductRecord, 'merchants'> | null | undefined,
  hideNotAvailable = false,
): string {
  const options = product?.merchants?.[0]?.product_options
  if (options?.length === 1) return productOption(options[0], !hideNotAvailable)
  if (!options?.length || !options[0]?.option_params) return INCOMPLETE_SIZE_TEXT
  const count = `${options.length} Options`
  const [first] = options
  if (!first.option_params?.size) return count
  let shared = first.option_params.size
  for (const { option_params } of options) {
    const size = option_params?.size
    if (!size) return INCOMPLETE_SIZE_TEXT
    const isSame =
      size.measure === shared.measure &&
      String(size.quantity) === String(shared.quantity) &&
      size.unit === shared.unit
    if (!isSame) return count
    shared = size
  }
  const text = sizeText({ ...shared, pack: undefined })
  return text ? `${count} (${text})` : count
}

/** Texts for the parts of an option, like its size, and for its stock. */
export const optionParamsHandlerService = {
  getVintage: (option: Option) => option?.option_params?.vintage,

  /** What the option is sold in, like "Bottle". */
  getUnit(option: Option): string | undefined {
    const unit = option?.option_params?.size?.unit
    return typeof unit === 'string' ? unit.charAt(0).toUpperCase() + unit.slice(1) : undefined
  },

  /** The size, like "750ml". The vintage and the unit, like "Bottle", are shown beside it. */
  getHumanizedSize(option: Option): string {
    const { text, size } = option?.option_params ?? {}
    if (text) return text
    return size ? packAndAmountText(size) || INCOMPLETE_SIZE_TEXT : NO_SIZE_TEXT
  },

  /** Whether there is a size, even an incomplete one. Says nothing about the stock. */
  isSizeAvailable(option: Option): boolean {
    return this.getHumanizedSize(option) !== NO_SIZE_TEXT
  },

  isAvailable: (option: Option) => Number(option?.quantity) > 0,

  isOutOfStock(option: Option): boolean {
    return isZero(option?.quantity) && !this.isCallforAvailability(option)
  },

  /** Whether shoppers have to phone the store to ask for the option if none is in stock. */
  isCallforAvailability: (option: Option) => isZero(option?.max_purchase_quantity),

  getAvailabilityStatus(option: Option): string {
    if (option?.preorder_details) return 'Special Order'
    if (this.isAvailable(option)) return 'Available'
    if (this.isOutOfStock(option)) return 'Out of Stock'
    return this.isCallforAvailability(option) ? 'Call for Availability' : ''
  },
}

/** The badge's own label, or else its name, cut after 15 characters. */
export function badgeLabel({ label, group_label, value, group_name }: BadgeRecord): string {
  const name = value || group_name || ''
  return label || group_label || (name.length > 15 ? `${name.slice(0, 15)}...` : name)
}

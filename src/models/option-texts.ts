import type {
  BadgeRecord,
  OptionParams,
  ProductOptionRecord,
  ProductRecord,
} from '../client/records/product'
import { titleCase } from '../tools/capitalize'

type Option = ProductOptionRecord | null | undefined
type Size = NonNullable<OptionParams['size']>

const UNKNOWN = 'Size N/A'
const NOT_AVAILABLE = 'Size not available'

/** "6 pack 12oz Can". One letter is a capital: 1.5L, 750ml. */
function sizeText({ pack, quantity, measure, unit }: Size): string {
  return [packed({ pack, quantity, measure }), titleCase(unit)].filter(Boolean).join(' ')
}

function packed({ pack, quantity, measure }: Size): string {
  const units = String(measure ?? '')
  const amount =
    quantity &&
    units &&
    `${quantity}${units.length === 1 ? units.toUpperCase() : units.toLowerCase()}`
  return [pack && String(pack).toLowerCase(), amount].filter(Boolean).join(' ')
}

/** What a shopper calls an option: "2015 750ml Bottle". Its store may say nothing of it. */
export function productOption(option: Option, showNotAvailable = false): string {
  if (option?.option_str) return option.option_str
  const { vintage, size } = option?.option_params ?? {}
  const text = [vintage, size && sizeText(size)].filter(Boolean).join(' ')
  return text || (showNotAvailable ? NOT_AVAILABLE : '')
}

/** "Barolo - 2015 750ml Bottle": a product by itself may have more than one option. */
export function nameWithOption(
  product: Pick<ProductRecord, 'name'> | null | undefined,
  option?: Option,
): string | undefined {
  return product ? [product.name, productOption(option)].filter(Boolean).join(' - ') : undefined
}

/** A product's only option, or how many there are, with the size that all of them share. */
export function productOptions(
  product: Pick<ProductRecord, 'merchants'> | null | undefined,
  hideNotAvailable = false,
): string {
  const options = product?.merchants?.[0]?.product_options
  if (options?.length === 1) return productOption(options[0], !hideNotAvailable)
  if (!options?.length || !options[0]?.option_params) return UNKNOWN
  const count = `${options.length} Options`
  const [first] = options
  if (!first.option_params?.size) return count
  let shared = first.option_params.size
  for (const { option_params } of options) {
    const size = option_params?.size
    if (!size) return UNKNOWN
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

/** The parts of an option's label, each by itself. */
export const optionParamsHandlerService = {
  getVintage: (option: Option) => option?.option_params?.vintage,

  getUnit(option: Option): string | undefined {
    const unit = option?.option_params?.size?.unit
    return typeof unit === 'string' ? unit.charAt(0).toUpperCase() + unit.slice(1) : undefined
  },

  /** Without vintage and unit, which stand beside it. */
  getHumanizedSize(option: Option): string {
    const { text, size } = option?.option_params ?? {}
    if (text) return text
    return size ? packed(size) || UNKNOWN : NOT_AVAILABLE
  },

  isSizeAvailable(option: Option): boolean {
    return this.getHumanizedSize(option) !== NOT_AVAILABLE
  },

  isAvailable: (option: Option) => Number(option?.quantity) > 0,

  isOutOfStock(option: Option): boolean {
    return isZero(option?.quantity) && !this.isCallforAvailability(option)
  },

  isCallforAvailability: (option: Option) => isZero(option?.max_purchase_quantity),

  getAvailabilityStatus(option: Option): string {
    if (option?.preorder_details) return 'Special Order'
    if (this.isAvailable(option)) return 'Available'
    if (this.isOutOfStock(option)) return 'Out of Stock'
    return this.isCallforAvailability(option) ? 'Call for Availability' : ''
  },
}

/** A missing amount is unknown, not zero. */
function isZero(amount?: number | string | null): boolean {
  return amount != null && Number(amount) === 0
}

/** A caption of its own stands whole; the name of a badge is cut to what fits beside an icon. */
export function badgeLabel({ label, group_label, value, group_name }: BadgeRecord): string {
  const name = value || group_name || ''
  return label || group_label || (name.length > 15 ? `${name.slice(0, 15)}...` : name)
}

import type { ProductOptionRecord, ProductRecord } from '../client/records/product'
import { sameId } from '../tools/same-id'

/** A product with its chosen option, like "2015 750ml Bottle": only options have a price and a stock. */
export interface ProductWithOption extends ProductRecord {
  option: ProductOptionRecord
}

/** A line of the cart. It is plain data, because copies of it are sent to other windows. */
export interface CartItem extends ProductWithOption {
  /** Units in the cart, at least 1. */
  quantity: number
  /** The price of one unit, without its add-ons. */
  price: number
  merchant_id: string
}

export function assertHasOption(product: ProductRecord): asserts product is ProductWithOption {
  if (product?.option?.option_id != null) return
  throw new Error('The product must have an option under it.')
}

/** Whether both products have the same chosen option. Two stores may use the same id for different options. */
export function sameOption({ option: a }: ProductRecord, product?: ProductRecord | null): boolean {
  const b = product?.option
  if (!a || !b || !sameId(a.option_id, b.option_id)) return false
  return String(a.merchant_id) === String(b.merchant_id)
}

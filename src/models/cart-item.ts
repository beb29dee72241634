import type { ProductOptionRecord, ProductRecord } from '../client/records/product'

/** A product of which the shopper chose an option: only options can be bought. */
export interface ChosenProduct extends ProductRecord {
  option: ProductOptionRecord
}

/** A line of the cart. It is plain data, because other windows show it too. */
export interface CartItem extends ChosenProduct {
  /** Units in the cart, at least 1. */
  quantity: number
  /** Of one unit, without its add-ons. */
  price: number
  merchant_id: string
}

export function mustHaveOption(product: ProductRecord): asserts product is ChosenProduct {
  if (product?.option?.option_id != null) return
  throw new Error('The product must have an option under it.')
}

import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { PropertyQuery } from '../bridge/widget-calls'
import { failureText } from '../client/failure-text'
import type { ProductModifier, ProductOptionRecord, ProductRecord } from '../client/records/product'
import { messages } from '../common/message-service'
import { cartStore } from '../models/cart-store'
import { deepCopy } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import { textOf } from '../tools/text-of'

/**
 * What a shopper chooses of a product: an option, its add-ons, a heart. It is written into the
 * host's own record, where the host and the elements beside it read it.
 */
export class ProductChoice {
  constructor(
    readonly product: ProductRecord,
    /** What was chosen of an older record of the same product. */
    chosen?: ProductOptionRecord,
  ) {
    const { options } = this
    const same = options.find(({ option_id }) => sameId(option_id, chosen?.option_id))
    if (same) same.selected_product_modifiers = chosen?.selected_product_modifiers
    const preferred = same ?? options.find(option => option.default_option) ?? options[0]
    if (preferred) this.setCurrentOption(preferred)
  }

  /** Always the first store's: only its products are shown here. */
  get options(): ProductOptionRecord[] {
    return this.product.merchants?.[0]?.product_options ?? []
  }

  get merchantId(): string | undefined {
    return this.product.merchants?.[0]?.merchant_id
  }

  setCurrentOption(option: ProductOptionRecord) {
    this.product.option = option
    if (!option.selected_product_modifiers?.length)
      option.selected_product_modifiers = (option.product_modifiers ?? []).filter(
        ({ is_default }) => is_default,
      )
  }

  /** The cart's, while the option is in it. */
  getSelectedModifiers(): ProductModifier[] {
    const { product } = this
    return cartStore().isInCart(product)
      ? cartStore().getSelectedModifiers(product)
      : (product.option?.selected_product_modifiers ?? [])
  }

  /** What is in the cart already is taken out and put back with them. */
  setProductModifier(modifiers: ProductModifier[]) {
    const { product } = this
    if (!product.option) return
    product.option.selected_product_modifiers = modifiers
    product.options = cartStore().assignModifierToCorrectOption(product.options, product.option)
    const quantity = cartStore().quantityInCart(product)
    if (!quantity) return
    const copy = deepCopy(product) as ProductRecord
    // Others may have bought the rest since: what she has in the cart may go back there.
    if (Number(copy.option?.quantity) < quantity) copy.option!.quantity = quantity
    cartStore().removeFromCart(copy)
    cartStore().addToCart(copy, quantity)
  }

  /** Adds to what the cart holds of the option. */
  increaseQuantity(quantity: number) {
    const { product } = this
    const { option } = product
    const label = {
      product_id: product.id,
      option_id: option?.id ?? option?.option_id,
      product_name: product.name,
      current_quantity: option?.quantity,
      merchant_id: option?.merchant_id,
    }
    tracker().trackEvent('Cart', 'IncreaseQuantity', JSON.stringify(label))
    try {
      cartStore().increaseQuantityBy(deepCopy(product) as ProductRecord, quantity)
    } catch (failure) {
      messages().error(failureText(failure))
    }
  }
}

/** What the products have in common that share a property's value, or several between commas. */
export function propertyQuery(prop: string, value: unknown): PropertyQuery {
  const val = textOf(value)
  const key = `additional_properties[${prop}][]`
  const valArray = val.replace(/,\s+/g, ',').split(',')
  return {
    prop,
    val,
    valArray,
    queryParams: valArray.map(value => ({ [key]: [value] })),
    queryParamsBase: { [key]: valArray },
  }
}

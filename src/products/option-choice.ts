import { tracker } from '../bridge/analytics/analytics-dispatcher'
import type { PropertyQuery } from '../bridge/widget-calls'
import type { ProductModifier, ProductOptionRecord, ProductRecord } from '../client/records/product'
import { messages } from '../common/message-service'
import { cartStore } from '../models/cart-store'
import type { PublicText } from '../tools/public-text'
import { deepCopy } from '../tools/same-content'
import { sameId } from '../tools/same-id'
import { toText } from '../tools/to-text'

/**
 * The option of a product (a size or a vintage) that the shopper has chosen, with its add-ons, like gift wrap.
 * Both are written into the product's record, where the page and its custom elements read them.
 */
export class OptionChoice {
  constructor(
    readonly product: ProductRecord,
    /** The option that was chosen in an older record of the same product. It stays chosen if it still exists. */
    chosen?: ProductOptionRecord,
  ) {
    const { options } = this
    const sameOption = options.find(({ option_id }) => sameId(option_id, chosen?.option_id))
    if (sameOption) sameOption.selected_product_modifiers = chosen?.selected_product_modifiers
    const preferred = sameOption ?? options.find(option => option.default_option) ?? options[0]
    if (preferred) this.setCurrentOption(preferred)
  }

  /** The options at the first store in the product's record: the page shows this store's prices. */
  get options(): ProductOptionRecord[] {
    return this.product.merchants?.[0]?.product_options ?? []
  }

  get merchantId(): string | undefined {
    return this.product.merchants?.[0]?.merchant_id
  }

  /** Chooses an option. If it has no add-ons yet, it gets the default ones. */
  setCurrentOption(option: ProductOptionRecord) {
    this.product.option = option
    if (!option.selected_product_modifiers?.length)
      option.selected_product_modifiers = (option.product_modifiers ?? []).filter(
        ({ is_default }) => is_default,
      )
  }

  /** The chosen add-ons. If the option is in the cart, the add-ons come from the cart. */
  getSelectedModifiers(): ProductModifier[] {
    const { product } = this
    return cartStore().isInCart(product)
      ? cartStore().getSelectedModifiers(product)
      : (product.option?.selected_product_modifiers ?? [])
  }

  /** Replaces all chosen add-ons. Bottles in the cart are removed and added again with the new add-ons. */
  setProductModifier(modifiers: ProductModifier[]) {
    const { product } = this
    if (!product.option) return
    product.option.selected_product_modifiers = modifiers
    product.options = cartStore().assignModifierToCorrectOption(product.options, product.option)
    const quantity = cartStore().quantityInCart(product)
    if (!quantity) return
    const copy = deepCopy(product) as ProductRecord
    // `option.quantity` is the store's stock. The cart refuses more bottles than that, but the shopper must not
    // lose bottles that were in the cart already.
    if (Number(copy.option?.quantity) < quantity) copy.option!.quantity = quantity
    cartStore().removeFromCart(copy)
    cartStore().addToCart(copy, quantity)
  }

  /** Adds `quantity` further bottles to the cart. */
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
    tracker().trackEvent('Cart', 'IncreaseQuantity', JSON.stringify(label) as PublicText)
    try {
      cartStore().increaseQuantityBy(deepCopy(product) as ProductRecord, quantity)
    } catch (failure) {
      messages().failure(failure)
    }
  }
}

/** The search for products that share a property. `value` can list several values: "France, Italy". */
export function createPropertyQuery(prop: string, value: unknown): PropertyQuery {
  const val = toText(value)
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

import type {
  ProductMerchantEntry,
  ProductModifier,
  ProductOptionRecord,
  ProductRecord,
} from '../client/records/product'
import { sameId } from '../tools/same-id'
import { getPriceRange, isReduced } from './option-prices'

type ProductFields = Omit<ProductRecord, 'price'>

/**
 * A product as views show it: with its chosen option, and with badges, prices and add-ons taken from its
 * options.
 *
 * Prices, badges and add-ons are computed when they are first read, and then never change. So to show another
 * option or another store, views make a new model: `new ProductModel({ ...model, merchant_id, option })`.
 */
export class ProductModel implements ProductFields {
  declare id: string
  declare name?: string
  declare description?: string
  /** The finer categories, like "red". */
  declare basic_category?: string[]
  /** The main categories, like "wine". */
  declare views?: string[]
  declare additional_properties?: Record<string, string>
  declare images?: ProductRecord['images']
  declare merchants?: ProductMerchantEntry[]
  /** Whether the product is a favourite of the shopper for whom it was loaded. */
  declare customer_favorite?: boolean
  declare product_rating?: number
  declare show_add_to_cart?: boolean
  /** The number on the product's tile, like "x2": how many units a past order or a company's gift has. */
  declare history_count?: number
  /** Units in the cart. The stock is `option.quantity`. */
  declare quantity?: number
  /** The chosen size, vintage or pack. */
  declare option?: ProductOptionRecord
  /** The chosen store; if missing, the product's first one. */
  declare merchant_id?: string

  constructor(record: Partial<ProductRecord> | ProductModel = {}) {
    // Fields that this class computes itself, like `price`, aren't copied from the record.
    const fields = Object.entries(record).filter(([name]) => !(name in ProductModel.prototype))
    Object.assign(this, Object.fromEntries(fields))
    if (!this.option) this.loadProductOption()
  }

  /** Whether an option is chosen. Says nothing about the stock. */
  canAddToCart(): boolean {
    return Boolean(this.option)
  }

  /** All sizes, vintages and packs of the product that this store sells, with their prices. */
  offersFrom(merchantId?: string): ProductMerchantEntry | undefined {
    return this.merchants?.find(({ merchant_id }) => sameId(merchant_id, merchantId))
  }

  /**
   * Chooses the store and its default option. Prices that were read before stay as they are: to show the new
   * store's prices, create a new model.
   */
  setMerchantId(merchantId?: string): void {
    if (sameId(merchantId, this.merchant_id)) return
    this.merchant_id = merchantId
    this.loadProductOption()
  }

  /** Loads nothing: chooses the store's default option, or its first one. Without options nothing changes. */
  loadProductOption(): void {
    const options = this.getSelectedMerchant()?.product_options ?? []
    this.option = options.find(option => option.default_option) ?? options[0] ?? this.option
  }

  /** Returns what the chosen store sells of this product, and not the store's own record. */
  getSelectedMerchant(): ProductMerchantEntry | undefined {
    return this.merchant_id ? this.offersFrom(this.merchant_id) : this.merchants?.[0]
  }

  /** Always the options of the first store: badges and price ranges don't depend on the chosen store. */
  get merchantOptions(): readonly ProductOptionRecord[] {
    return this.merchants?.[0]?.product_options ?? []
  }

  /** The recommendation by the store's staff, with its reason; undefined if there is none. */
  get getStaffPick(): { pick: true; description?: string } | undefined {
    return this.computeOnce('getStaffPick', () => {
      const picked = this.merchantOptions.find(option => option.staff_pick)
      return picked && { pick: true, description: picked.staff_pick_description }
    })
  }

  get isStaffPick(): boolean {
    return Boolean(this.getStaffPick)
  }

  get hasStaffPickDescription(): boolean {
    return Boolean(this.getStaffPick?.description)
  }

  /** Badges like "Organic", in the design of the store. */
  get productBadges() {
    return this.firstOptionValue('productBadges', 'product_badges')
  }

  /** Badges as small icons. In some views, a tap on one lists all products with the same badge. */
  get productBadgeIcons() {
    return this.firstOptionValue('productBadgeIcons', 'product_badge_icons')
  }

  /** The banner across the picture. */
  get badge() {
    return this.computeOnce(
      'badge',
      () => this.merchantOptions.find(({ badge }) => badge?.value)?.badge,
    )
  }

  /** Undefined for a product with a single option. */
  get priceRange(): ReturnType<typeof getPriceRange> {
    return this.computeOnce('priceRange', () =>
      this.merchantOptions.length > 1 ? getPriceRange(this.merchantOptions) : undefined,
    )
  }

  get price(): number | undefined {
    return this.computeOnce('price', () => this.option?.price)
  }

  /** The former price, if the product has become cheaper. */
  get originalPrice(): number | undefined {
    return this.computeOnce('originalPrice', () =>
      this.option && isReduced(this.option) ? this.option.original_price : undefined,
    )
  }

  /** The add-ons that the shopper can choose, like an engraving. */
  get productModifiers(): ProductModifier[] | undefined {
    return this.computeOnce('productModifiers', () => this.option?.product_modifiers)
  }

  /** Add-ons of which the shopper can choose any number. */
  get productModifiersWithoutSelectors(): ProductModifier[] | undefined {
    return this.computeOnce('productModifiersWithoutSelectors', () =>
      this.productModifiers?.filter(modifier => !modifier.selector_id),
    )
  }

  /** Add-ons in lists: the shopper can choose only one of those with the same `selector_id`. */
  get productModifiersWithSelectors(): ProductModifier[] | undefined {
    return this.computeOnce('productModifiersWithSelectors', () =>
      this.productModifiers?.filter(modifier => modifier.selector_id),
    )
  }

  /** Categories and properties, like "red" and "Italy". */
  get productTags(): string[] {
    return this.computeOnce('productTags', () =>
      [...(this.basic_category ?? []), ...Object.values(this.additional_properties ?? {})].filter(
        Boolean,
      ),
    )
  }

  /** The field's value in the first option that has one. */
  private firstOptionValue<Field extends 'product_badges' | 'product_badge_icons'>(
    name: 'productBadges' | 'productBadgeIcons',
    field: Field,
  ) {
    return this.computeOnce(name, () => {
      const option = this.merchantOptions.find(option => option[field])
      return option?.[field] as ProductOptionRecord[Field]
    })
  }

  /**
   * Computes a value when it is first read, and keeps it as a hidden property. `new ProductModel({ ...model })`
   * doesn't copy that property, so the new model computes its own value.
   */
  private computeOnce<Value>(name: keyof ProductModel, find: () => Value): Value {
    const value = find()
    Object.defineProperty(this, name, { value })
    return value
  }
}

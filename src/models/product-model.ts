import type {
  ProductMerchantEntry,
  ProductModifier,
  ProductOptionRecord,
  ProductRecord,
} from '../client/records/product'
import { sameId } from '../tools/same-id'

type Fields = Omit<ProductRecord, 'price'>
type Given = Partial<ProductRecord> | ProductModel

/**
 * A product as views show it: with its chosen option, and with badges, prices and add-ons taken from its
 * options. These are computed once: after a change of the record, views make a new model.
 */
export class ProductModel implements Fields {
  declare id: string
  declare name?: string
  declare description?: string
  declare basic_category?: string[]
  declare views?: string[]
  declare additional_properties?: Record<string, string>
  declare images?: ProductRecord['images']
  declare merchants?: ProductMerchantEntry[]
  declare customer_favorite?: boolean
  declare product_rating?: number
  declare show_add_to_cart?: boolean
  declare history_count?: number
  declare quantity?: number
  declare option?: ProductOptionRecord
  /** The chosen store; if missing, the product's first one. */
  declare merchant_id?: string

  constructor(record: Given = {}) {
    // Fields that this class computes aren't copied, like the `price` of a cart line.
    const fields = Object.entries(record).filter(([name]) => !(name in ProductModel.prototype))
    Object.assign(this, Object.fromEntries(fields))
    if (!this.option) this.loadProductOption()
  }

  canAddToCart(): boolean {
    return Boolean(this.option)
  }

  offersFrom(merchantId?: string): ProductMerchantEntry | undefined {
    return this.merchants?.find(({ merchant_id }) => sameId(merchant_id, merchantId))
  }

  setMerchantId(merchantId?: string): void {
    if (sameId(merchantId, this.merchant_id)) return
    this.merchant_id = merchantId
    this.loadProductOption()
  }

  /** Chooses the store's default option, or its first one. Without options the choice stays. */
  loadProductOption(): void {
    const options = this.getSelectedMerchant()?.product_options ?? []
    this.option = options.find(option => option.default_option) ?? options[0] ?? this.option
  }

  getSelectedMerchant(): ProductMerchantEntry | undefined {
    return this.merchant_id ? this.offersFrom(this.merchant_id) : this.merchants?.[0]
  }

  /** Always the options of the first store: badges and price ranges don't depend on the chosen store. */
  get merchantOptions(): readonly ProductOptionRecord[] {
    return this.merchants?.[0]?.product_options ?? []
  }

  get getStaffPick(): { pick: true; description?: string } | undefined {
    return this.once('getStaffPick', () => {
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

  get productBadges() {
    return this.firstOf('productBadges', 'product_badges')
  }

  get productBadgeIcons() {
    return this.firstOf('productBadgeIcons', 'product_badge_icons')
  }

  /** The banner across the picture. */
  get badge() {
    return this.once('badge', () => this.merchantOptions.find(({ badge }) => badge?.value)?.badge)
  }

  /** Undefined for a product with a single option. */
  get priceRange(): { lowest: number; highest: number } | undefined {
    return this.once('priceRange', () => {
      if (this.merchantOptions.length < 2) return undefined
      const prices = this.merchantOptions
        .filter(({ price }) => price != null)
        .map(({ price }) => Number(price))
      return prices.length
        ? { lowest: Math.min(...prices), highest: Math.max(...prices) }
        : undefined
    })
  }

  get price(): number | undefined {
    return this.once('price', () => this.option?.price)
  }

  /** The former price, if the product has become cheaper. */
  get originalPrice(): number | undefined {
    return this.once('originalPrice', () => {
      const { price, original_price } = this.option ?? {}
      const isCheaper = price != null && Number(original_price) > Number(price)
      return isCheaper ? original_price : undefined
    })
  }

  get productModifiers(): ProductModifier[] | undefined {
    return this.once('productModifiers', () => this.option?.product_modifiers)
  }

  get productModifiersWithoutSelectors(): ProductModifier[] | undefined {
    return this.once('productModifiersWithoutSelectors', () =>
      this.productModifiers?.filter(modifier => !modifier.selector_id),
    )
  }

  get productModifiersWithSelectors(): ProductModifier[] | undefined {
    return this.once('productModifiersWithSelectors', () =>
      this.productModifiers?.filter(modifier => modifier.selector_id),
    )
  }

  get productTags(): string[] {
    return this.once('productTags', () =>
      [
        ...(this.basic_category ?? []),
        // The store may have left some properties empty.
        ...Object.values(this.additional_properties ?? {}),
      ].filter(Boolean),
    )
  }

  private firstOf<Field extends 'product_badges' | 'product_badge_icons'>(
    name: 'productBadges' | 'productBadgeIcons',
    field: Field,
  ) {
    return this.once(name, () => {
      const option = this.merchantOptions.find(option => option[field])
      return option?.[field] as ProductOptionRecord[Field]
    })
  }

  /** Computes a value once, and keeps it as a hidden property, which isn't copied with the fields. */
  private once<Value>(name: keyof ProductModel, find: () => Value): Value {
    const value = find()
    Object.defineProperty(this, name, { value })
    return value
  }
}

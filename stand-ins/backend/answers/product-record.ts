import type {
  ProductMerchantEntry,
  ProductOptionRecord,
  ProductRecord,
} from '../../../src/client/records/product'
import { percentOf, toDollars } from '../money'
import { sizes } from '../shop/entry'
import type { Product, ProductOption } from '../shop/products'
import type { Customer } from '../state/customer'

/**
 * The record of a product with its offers. It says whether the product is a favourite of the
 * customer.
 */
export function productRecord(
  product: Product,
  merchants: ProductMerchantEntry[],
  customer?: Customer,
): ProductRecord {
  const [average = 0, count = 0] = product.rating ?? []
  return {
    id: product.id,
    name: product.name,
    description: `<p>${product.about}</p>`,
    basic_category: [product.kind],
    views: [product.view],
    additional_properties: productProperties(product),
    images: { primary: picturesOf(product) },
    merchants,
    customer_favorite: customer?.favorites.has(product.id) ?? false,
    product_rating: Number(average.toFixed(1)),
    number_of_product_ratings: count,
    show_add_to_cart: true,
  }
}

/** The properties by which shoppers filter products. */
export function productProperties({ maker, country, region, varietal }: Product) {
  return Object.fromEntries(
    Object.entries({ brand: maker, country, region, varietal }).filter(([, value]) => value),
  ) as Record<string, string>
}

function picturesOf({ id }: Product) {
  const picture = (size: string) => `/pictures/product/${id}.svg?size=${size}`
  return {
    original: picture('original'),
    large: picture('large'),
    medium: picture('medium'),
    small: picture('small'),
    thumbnail: picture('thumbnail'),
  }
}

export function optionRecord(product: Product, option: ProductOption, first = false) {
  const reduced = option.priceBefore !== undefined && option.priceBefore > option.price
  const { unit, ...volume } = sizes[option.size]
  const record: ProductOptionRecord = {
    option_id: option.id,
    merchant_id: option.store,
    price: toDollars(option.price),
    original_price: toDollars(option.priceBefore ?? option.price),
    quantity: option.stock,
    max_purchase_quantity: option.stock,
    option_params: { size: { ...volume, unit }, vintage: option.vintage },
    default_option: first,
    product_modifiers: option.modifiers,
    store_credit_price: toDollars(percentOf(option.price, 2)),
    staff_pick: Boolean(product.staffPick),
    staff_pick_description: product.staffPick,
    product_badges: badgesOf(product),
    product_badge_icons: badgeIconsOf(product),
  }
  if (reduced) {
    const percent = Math.round((1 - option.price / option.priceBefore!) * 100)
    record.badge = { label: 'Sale', value: `${percent}% off`, style: '' }
  }
  if (option.onOrder) {
    record.preorder_details = { till_available: 3, available_text: option.onOrder }
  }
  return record
}

const badges = [
  {
    group_id: 'staff-picks',
    group_name: 'Staff picks',
    symbol: '★',
    isFor: (product: Product) => Boolean(product.staffPick),
  },
]

/** Badges with a drawing of the store's own. */
const badgeIcons = [
  {
    group_id: 'local',
    group_name: 'Made nearby',
    drawing: 'M12 8v13M8 11h8M5 14a7 7 0 0 0 14 0M12 8a2.5 2.5 0 1 0 0-5 2.5 2.5 0 0 0 0 5',
    isFor: (product: Product) => Boolean(product.tags?.includes('local')),
  },
]

export function hasBadge(product: Product, group: string): boolean {
  return [...badges, ...badgeIcons].some(badge => badge.group_id === group && badge.isFor(product))
}

function badgesOf(product: Product) {
  return badges
    .filter(badge => badge.isFor(product))
    .map(({ group_id, group_name, symbol }) => ({
      group_id,
      group_name,
      badge_html: `<span class="badge">${symbol} ${group_name}</span>`,
      mini_badge_html: `<span class="badge">${symbol}</span>`,
    }))
}

function badgeIconsOf(product: Product) {
  const icon = (drawing: string, size: number) =>
    `<svg viewBox="0 0 24 24" width="${size}" height="${size}" fill="none" stroke="#2b6f8a" stroke-width="2" stroke-linecap="round"><path d="${drawing}"/></svg>`
  return badgeIcons
    .filter(badge => badge.isFor(product))
    .map(({ group_id, group_name, drawing }) => ({
      group_id,
      group_name,
      badge_html: icon(drawing, 32),
      mini_badge_html: icon(drawing, 20),
    }))
}

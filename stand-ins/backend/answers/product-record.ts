/*
 * Turns shop products and their options into the records that the client reads. `productRecord`
 * describes a product as a whole and takes its merchant entries ready-made from the caller, while
 * `optionRecord` describes one option at one store, with its price, stock, sale and preorder
 * details. The two badge lists feed both the badge records and `hasBadge`, so a badge's `isFor`
 * test decides what is displayed as well as what a search by badge matches. The functions only
 * read the product and keep no state between calls.
 */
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
 * Without a customer, as when nobody is signed in, the product counts as no favorite.
 */
export function productRecord(
  product: Product,
  merchants: ProductMerchantEntry[],
  customer?: Customer,
): ProductRecord {
  // `rating` holds the average first and the number of ratings second. A product without ratings
  // falls back to the empty array, so both values become 0 and `toFixed` still gets a number.
  const [average = 0, count = 0] = product.rating ?? []
  return {
    id: product.id,
    name: product.name,
    description: `<p>${product.description}</p>`,
    basic_category: [product.category],
    views: [product.mainCategory],
    additional_properties: filterableProperties(product),
    images: { primary: picturesOf(product) },
    merchants,
    customer_favorite: customer?.favorites.has(product.id) ?? false,
    product_rating: Number(average.toFixed(1)),
    number_of_product_ratings: count,
    show_add_to_cart: true,
  }
}

/** The properties by which shoppers can filter products; empty ones are left out. */
export function filterableProperties({ maker, country, region, varietal }: Product) {
  // The keys are the property names that searches use, so the maker appears as `brand`. A product
  // with a country but no region yields no `region` key at all, which keeps empty values out of
  // the filter menu.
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

/** The record of a product's option at one store. */
export function optionRecord(product: Product, option: ProductOption, isDefault = false) {
  // A regular price that is equal to or below the current price is no sale.
  const isReduced = option.regularPrice !== undefined && option.regularPrice > option.price
  const { unit, ...volume } = sizes[option.size]
  const record: ProductOptionRecord = {
    option_id: option.id,
    merchant_id: option.storeId,
    price: toDollars(option.price),
    original_price: toDollars(option.regularPrice ?? option.price),
    quantity: option.stock,
    max_purchase_quantity: option.stock,
    option_params: { size: { ...volume, unit }, vintage: option.vintage },
    default_option: isDefault,
    product_modifiers: option.addOns,
    // The store credit that a shopper earns with one unit.
    store_credit_price: toDollars(percentOf(2, option.price)),
    staff_pick: Boolean(product.staffComment),
    staff_pick_description: product.staffComment,
    product_badges: symbolBadgeRecords(product),
    product_badge_icons: svgBadgeRecords(product),
  }
  if (isReduced) {
    // With a regular price of 2000 cents and a price of 1500, this is 1 - 0.75 = 0.25, so the
    // badge says "25% off". The `!` holds because `isReduced` is true only if there is a regular
    // price.
    const percent = Math.round((1 - option.price / option.regularPrice!) * 100)
    record.badge = { label: 'Sale', value: `${percent}% off`, style: '' }
  }
  if (option.preorderText) {
    // Any number above 0 means that the store orders the product only when a shopper buys it.
    record.preorder_details = { till_available: 3, available_text: option.preorderText }
  }
  return record
}

/** Badges that show a symbol, such as a star. */
const symbolBadges = [
  {
    group_id: 'staff-picks',
    group_name: 'Staff picks',
    symbol: '★',
    isFor: (product: Product) => Boolean(product.staffComment),
  },
]

/** Badges that show the store's own drawing. */
const svgBadges = [
  {
    group_id: 'local',
    group_name: 'Made nearby',
    drawing: 'M12 8v13M8 11h8M5 14a7 7 0 0 0 14 0M12 8a2.5 2.5 0 1 0 0-5 2.5 2.5 0 0 0 0 5',
    isFor: (product: Product) => Boolean(product.tags?.includes('local')),
  },
]

export function hasBadge(product: Product, badgeId: string): boolean {
  // An unknown id matches no badge and gives false. The id alone isn't enough: the badge must also
  // apply to this product.
  return [...symbolBadges, ...svgBadges].some(
    badge => badge.group_id === badgeId && badge.isFor(product),
  )
}

function symbolBadgeRecords(product: Product) {
  // A product without a matching badge gets an empty list. The small version of a badge drops the
  // name and keeps the symbol.
  return symbolBadges
    .filter(badge => badge.isFor(product))
    .map(({ group_id, group_name, symbol }) => ({
      group_id,
      group_name,
      badge_html: `<span class="badge">${symbol} ${group_name}</span>`,
      mini_badge_html: `<span class="badge">${symbol}</span>`,
    }))
}

function svgBadgeRecords(product: Product) {
  // The `viewBox` stays at 24 by 24 for both sizes, so the same path is scaled to 32 or 20 pixels
  // and needs no second drawing.
  const icon = (drawing: string, size: number) =>
    `<svg viewBox="0 0 24 24" width="${size}" height="${size}" fill="none" stroke="#2b6f8a" stroke-width="2" stroke-linecap="round"><path d="${drawing}"/></svg>`
  return svgBadges
    .filter(badge => badge.isFor(product))
    .map(({ group_id, group_name, drawing }) => ({
      group_id,
      group_name,
      badge_html: icon(drawing, 32),
      mini_badge_html: icon(drawing, 20),
    }))
}

import type { BrandRecord } from '../../../src/client/records/search'
import type { BackendCall } from '../call'
import { type RequestParameters, recordOf, textOf, textsOf } from '../parameters'
import type { Product } from '../shop/products'
import type { Customer } from '../state/customer'
import type { Database } from '../state/database'
import { filterableProperties, hasBadge, optionRecord, productRecord } from './product-record'

/** The main category that contains all products. */
export const ALL_PRODUCTS_CATEGORY = 'explore'

/** Finds these stores' products that match the search, and sorts them as the search asks. */
export function searchProducts(
  database: Database,
  stores: string[],
  params: RequestParameters,
): Product[] {
  const filters = filtersOf(params)
  const found = database.products.filter(
    product =>
      product.options.some(option => stores.includes(option.storeId)) &&
      filters.every(passes => passes(product)),
  )
  return found.sort(comparisonFor(textOf(params.order), stores))
}

/** One condition for each part of the search; a product has to meet all of them. */
function filtersOf(params: RequestParameters): ((product: Product) => boolean)[] {
  const words = normalize(textOf(params.text)).split(/\s+/).filter(Boolean)
  const badgeId = textOf(params.filtered_group_id)
  const matchesAny = (name: string, valuesOf: (product: Product) => string[]) => {
    const allowedValues = textsOf(params[name]).map(normalize)
    return (product: Product) =>
      !allowedValues.length ||
      valuesOf(product).some(value => allowedValues.includes(normalize(value)))
  }
  const brand = textOf(recordOf(params.brand).name)
  const facets = Object.entries(recordOf(params.additional_properties))
  return [
    product => words.every(word => searchableWordsOf(product).some(own => own.startsWith(word))),
    product => !badgeId || hasBadge(product, badgeId),
    product => !brand || product.maker === brand,
    matchesAny('ids', product => [product.id]),
    matchesAny('name', product => [product.name]),
    matchesAny('names', product => [product.name]),
    matchesAny('views', product => [product.mainCategory, ALL_PRODUCTS_CATEGORY]),
    matchesAny('basic_category', product => [product.category]),
    matchesAny('tags', product => product.tags ?? []),
    ...facets.map(([property, values]) => {
      const allowedValues = textsOf(values).map(normalize)
      return (product: Product) =>
        !allowedValues.length ||
        allowedValues.includes(normalize(filterValuesOf(product)[property] ?? ''))
    }),
  ]
}

/** Removes letter case and accents, so that "rose" finds "Rosé". */
function normalize(text: string): string {
  return text
    .normalize('NFD')
    .replace(/\p{Diacritic}/gu, '')
    .toLowerCase()
}

/** The words by which a text search finds a product. */
function searchableWordsOf({
  name,
  category,
  mainCategory,
  country,
  region,
  varietal,
  tags = [],
}: Product): string[] {
  return normalize(
    [name, category, mainCategory, country, region, varietal, ...tags].join(' '),
  ).split(/[^\w&']+/)
}

/**
 * Returns a function that sorts products, such as by "price DESC". Without an `order`, popular products
 * come first.
 */
function comparisonFor(order: string, stores: string[]) {
  const [field, direction] = order.split(' ')
  const sign = direction?.toUpperCase() === 'DESC' ? -1 : 1
  const optionsOf = (product: Product) =>
    product.options.filter(option => stores.includes(option.storeId))
  if (field === 'name') {
    return (a: Product, b: Product) => sign * a.name.localeCompare(b.name)
  }
  if (field === 'price') {
    return (a: Product, b: Product) => {
      const [priceA, priceB] = [lowestPrice(optionsOf(a)), lowestPrice(optionsOf(b))]
      if (priceA && priceB) return sign * (priceA - priceB)
      // Products that aren't for sale come last, whether the lowest or the highest price comes first.
      return Number(!priceA) - Number(!priceB)
    }
  }
  const soldOut = (product: Product) => Number(optionsOf(product).every(({ stock }) => !stock))
  const ratings = (product: Product) => product.rating?.[1] ?? 0
  return (a: Product, b: Product) => soldOut(a) - soldOut(b) || ratings(b) - ratings(a)
}

/** 0 if none of these options is for sale. */
function lowestPrice(options: Product['options']): number {
  const prices = options.map(({ price }) => price).filter(Boolean)
  return prices.length ? Math.min(...prices) : 0
}

/** The filter's price ranges. A price belongs to the first range whose `limit` is higher, in cents. */
const priceRanges: [name: string, limit: number][] = [
  ['Under $15', 15_00],
  ['$15 to $30', 30_00],
  ['$30 to $60', 60_00],
  ['$60 to $100', 100_00],
  ['$100 or more', Number.POSITIVE_INFINITY],
]

/**
 * The values of a product that searches can filter by, such as its country. A product with the price 0 isn't for
 * sale, and belongs to no price range.
 */
function filterValuesOf(product: Product): Record<string, string> {
  const { price } = product.options[0]!
  return {
    ...filterableProperties(product),
    basic_category: product.category,
    ...(price && { price_range: priceRanges.find(([, limit]) => price < limit)![0] }),
  }
}

/**
 * Counts the products for each value in the filter's menu, such as "Italy". After the shopper has chosen
 * Italy, other countries keep their numbers, because the shopper can add more countries.
 */
export function countForFilterMenu(
  database: Database,
  stores: string[],
  params: RequestParameters,
  withPrices: boolean,
) {
  const chosen = recordOf(params.additional_properties)
  const found = searchProducts(database, stores, params)
  const counts = countProductsByValue(found, withPrices)
  for (const property in chosen) {
    const { [property]: _, ...others } = chosen
    const more = searchProducts(database, stores, { ...params, additional_properties: others })
    const own = countProductsByValue(more, withPrices)[property]
    if (found.length && own) counts[property] = own
  }
  return counts
}

/** Counts these products by the values of each property: `{ country: { France: 12, Italy: 9 } }`. */
function countProductsByValue(products: Product[], withPrices: boolean) {
  const counts: Record<string, Record<string, number>> = {}
  for (const product of products) {
    for (const [property, value] of Object.entries(filterValuesOf(product))) {
      if (property === 'price_range' && !withPrices) continue
      const values = counts[property] ?? {}
      counts[property] = values
      values[value] = (values[value] ?? 0) + 1
    }
  }
  return counts
}

/** The values that these products have, by property: `{ country: ["France", "Italy"] }`. */
export function filterValuesAmong(products: Product[]): Record<string, string[]> {
  const counts = Object.entries(countProductsByValue(products, false))
  return Object.fromEntries(counts.map(([property, values]) => [property, Object.keys(values)]))
}

export function productRecordAtStores(
  database: Database,
  product: Product,
  stores: string[],
  customer?: Customer,
  defaultOptionId = '',
) {
  const entries = stores.flatMap(id => {
    const options = product.options.filter(({ storeId }) => storeId === id)
    if (!options.length) return []
    const defaultOption = options.find(option => option.id === defaultOptionId) ?? options[0]
    const { name, address } = database.getStore(id)
    return {
      merchant_id: id,
      merchant_name: name,
      full_address: address.full_address,
      coordinates: address.location.coordinates,
      product_options: options.map(option =>
        optionRecord(product, option, option === defaultOption),
      ),
    }
  })
  return productRecord(product, entries, customer)
}

/** One page of search results. A search for one maker also gets the maker's record. */
export function searchAnswer(call: BackendCall, stores: string[]) {
  const found = searchProducts(call.database, stores, call.parameters)
  const searchedBrand = textOf(call.recordValue('brand').name)
  const brands = searchedBrand
    ? [searchedBrand]
    : textsOf(call.recordValue('additional_properties').brand)
  return {
    products: call
      .selectPage(found)
      .map(product =>
        productRecordAtStores(
          call.database,
          product,
          stores,
          call.session.customer,
          call.text('option_id'),
        ),
      ),
    additional_properties: filterValuesAmong(found),
    promo_banners: promoBanners,
    brand: brands.length === 1 ? brandRecord(brands[0]!, found) : undefined,
  }
}

/** The record of a maker. It contains how many of these products are from that maker. */
export function brandRecord(name: string, products: Product[]): BrandRecord | undefined {
  const own = products.filter(({ maker }) => maker === name)
  const [first] = own
  return (
    first && {
      name,
      description: `${name} comes from ${[first.region, first.country].filter(Boolean).join(', ')}.`,
      logo_image_url: `/pictures/maker/${encodeURIComponent(name)}.svg`,
      number_of_products_for_merchant: own.length,
    }
  )
}

const promoBanners = [
  {
    image_url: '/pictures/banner/harvest.svg',
    actions: [{ type: 'use_coupon', params: { coupon_name: 'HARVEST10' } }],
  },
  {
    image_url: '/pictures/banner/bubbles.svg',
    actions: [
      {
        type: 'open_products_query',
        params: { title: 'Sparkling', query_params: { basic_category: ['sparkling'] } },
      },
    ],
  },
]

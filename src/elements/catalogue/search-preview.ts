import type { ProductRecord } from '../../client/records/product'
import type { BrandRecord, SearchPreview } from '../../client/records/search'
import { ProductModel } from '../../models/product-model'

/** One of a product's tags, with a link that searches for it. */
interface Tag {
  name: string
  url: string
}

/** A result below the search box, which leads to the site's shop. */
export type PreviewRow = { url: string } & (
  | { type: 'keyword'; name: string }
  | { type: 'brand'; brand: BrandRecord }
  | { type: 'product'; product: ProductModel; tags: Tag[] }
)

const MAX_PRODUCTS = 5

/** Turns the backend's answer into rows, which link to the site's shop. `shopPage` is the shop's URL. */
export function toPreviewRows(shopPage: string, answer: SearchPreview): PreviewRow[] {
  const link = (params: [name: string, value?: string][]) =>
    `${shopPage || '/shop/'}?${params
      .map(pair => pair.map(text => encodeURIComponent(text ?? '')).join('='))
      .join('&')}`

  const keywords = (answer.keywords ?? []).map(({ name, params }): PreviewRow => {
    const { basic_category, additional_properties, brand: brandRecord } = params ?? {}
    const brand = brandRecord as BrandRecord | undefined
    if (basic_category)
      return { type: 'keyword', name, url: link([['basic-category', basic_category[0]]]) }
    if (brand) return { type: 'brand', brand, url: link([['brand', brand.name]]) }
    const properties = Object.entries(
      (additional_properties ?? {}) as Record<string, string[] | undefined>,
    ).map(([property, values]): [string, string?] => [property, values?.[0]])
    const filled = properties.filter(([, value]) => value)
    return { type: 'keyword', name, url: link(filled.length ? filled : [['pm-query', name]]) }
  })
  const products = (answer.products ?? []).slice(0, MAX_PRODUCTS).map((record): PreviewRow => {
    const product = new ProductModel(record as ProductRecord)
    return {
      type: 'product',
      product,
      url: link([['product-id', product.id]]),
      tags: product.productTags.map(name => ({ name, url: link([['pm-query', name]]) })),
    }
  })
  return [...keywords, ...products]
}

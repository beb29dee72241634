import type { ProductRecord } from '../client/records/product'

/** The pictures for products without a photo: each shows a container or a kind of product. */
const PLACEHOLDER_PICTURES = new Set(
  (
    'beer blend bourbon brandy can cider cigar cigarette cigars cognac dessert fortified gin ' +
    'glassware grappa keg lighter liqueur mezcal mixers port product red rose rum sake scotch ' +
    'snacks soft-drinks sparkling spirits tequila tobacco vermouth vodka vsop water whiskey white wine'
  ).split(' '),
)

type CategorizedProduct = Pick<ProductRecord, 'merchants' | 'basic_category' | 'views'>

/**
 * The CSS class that shows a picture for a product without a photo, like "default-can-image". The picture shows
 * what the product is sold in, or else its category.
 */
export function placeholderClass({ merchants, basic_category, views }: CategorizedProduct): string {
  const units = (merchants?.[0]?.product_options ?? []).map(({ option_params }) =>
    String(option_params?.size?.unit ?? '').trim(),
  )
  const words = [units.find(Boolean), ...listOrEmpty(basic_category), ...listOrEmpty(views)]
  const kinds = words.map(word => String(word ?? '').replaceAll('_', '-'))
  return `default-${kinds.find(kind => PLACEHOLDER_PICTURES.has(kind)) ?? 'product'}-image`
}

function listOrEmpty(words: unknown): unknown[] {
  return Array.isArray(words) ? words : []
}

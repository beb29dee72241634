import type { ProductRecord } from '../client/records/product'

/** The kinds of product that have a silhouette of their own. */
const KINDS = new Set(
  (
    'beer blend bourbon brandy can cider cigar cigarette cigars cognac dessert fortified gin ' +
    'glassware grappa keg lighter liqueur mezcal mixers port product red rose rum sake scotch ' +
    'snacks soft-drinks sparkling spirits tequila tobacco vermouth vodka vsop water whiskey white wine'
  ).split(' '),
)

type Described = Pick<ProductRecord, 'merchants' | 'basic_category' | 'views'>

/** The silhouette that stands for a product without a picture: by its container first, then its kind. */
export function placeholderClass({ merchants, basic_category, views }: Described): string {
  const units = (merchants?.[0]?.product_options ?? []).map(({ option_params }) =>
    String(option_params?.size?.unit ?? '').trim(),
  )
  const words = [units.find(Boolean), ...listed(basic_category), ...listed(views)]
  const kinds = words.map(word => String(word ?? '').replaceAll('_', '-'))
  return `default-${kinds.find(kind => KINDS.has(kind)) ?? 'product'}-image`
}

function listed(words: unknown): unknown[] {
  return Array.isArray(words) ? words : []
}

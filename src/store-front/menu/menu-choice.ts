import type { HeaderCategoryRecord } from '../../client/records/container'
import type { SearchParams } from '../../client/records/search'

/** The search that a choice in the menu opens, with its breadcrumbs. */
export interface MenuChoice {
  merchant_id: string
  query: SearchParams
  query_path: { title: string; query: SearchParams }[]
}

/**
 * The choice of a whole category like wine, or of a kind like red, which is searched for without
 * the category.
 */
export function menuChoice(
  merchant_id: string,
  category: HeaderCategoryRecord,
  kind?: string,
): MenuChoice {
  const title = category.title ?? ''
  const views = category.views ?? []
  const whole = { title, query: { views } }
  if (!kind) return { merchant_id, query: { views }, query_path: [whole] }
  const query = () => ({ basic_category: [kind] })
  return { merchant_id, query: query(), query_path: [whole, { title: kind, query: query() }] }
}

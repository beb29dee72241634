import type { HeaderCategoryRecord } from '../../client/records/container'
import type { SearchParams } from '../../client/records/search'

/** The search that a choice in the menu opens, with its breadcrumbs. */
export interface MenuChoice {
  merchant_id: string
  query: SearchParams
  /** The breadcrumbs. */
  query_path: { title: string; query: SearchParams }[]
}

/**
 * The search for a whole category like wine, or for a kind like red. If the search for red wines also named
 * the category, the backend would find all wines.
 */
export function toMenuChoice(
  merchant_id: string,
  category: HeaderCategoryRecord,
  kind?: string,
): MenuChoice {
  const title = category.title ?? ''
  const views = category.views ?? []
  const wholeCategory = { title, query: { views } }
  if (!kind) return { merchant_id, query: { views }, query_path: [wholeCategory] }
  const createQuery = () => ({ basic_category: [kind] })
  return {
    merchant_id,
    query: createQuery(),
    query_path: [wholeCategory, { title: kind, query: createQuery() }],
  }
}

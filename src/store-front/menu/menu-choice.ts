import type { HeaderCategoryRecord } from '../../client/records/container'
import type { SearchParams } from '../../client/records/search'

/** Where a shopper's choice in the menu leads, and the steps that lead there. */
export interface MenuChoice {
  merchant_id: string
  query: SearchParams
  query_path: { title: string; query: SearchParams }[]
}

/** A whole category, or one kind of it: that is searched for without the category. */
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

import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import type { SearchParams } from '../../client/records/search'
import { type FilterChange, type FilterValue, productsFilter } from './products-filter'

/** What the filter makes of the search now; merchants learn how shoppers narrow their searches. */
export function reportedQuery(): SearchParams {
  const { query } = productsFilter()
  widgetAnalytics.trackEvent('ProductFilter', 'paramsChanged', JSON.stringify(query))
  return query
}

export function changeOf({ name, selected }: Pick<FilterValue, 'name' | 'selected'>): FilterChange {
  return { type: selected ? 'filter-added' : 'filter-removed', title: name, id: name }
}

import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import type { SearchParams } from '../../client/records/search'
import type { PublicText } from '../../tools/public-text'
import { type FilterChange, type FilterValue, productFilter } from './product-filter-service'

/** Returns the search for products that match the filter's ticked values, and reports it to analytics. */
export function trackAndGetFilteredSearch(): SearchParams {
  const { filteredSearch, tickedValues } = productFilter()
  const label = JSON.stringify(tickedValues) as PublicText
  widgetAnalytics.trackEvent('ProductFilter', 'paramsChanged', label)
  return filteredSearch
}

/** Describes the tick that the shopper has just set or removed. */
export function toFilterChange({
  name,
  selected,
}: Pick<FilterValue, 'name' | 'selected'>): FilterChange {
  return { type: selected ? 'filter-added' : 'filter-removed', title: name, id: name }
}

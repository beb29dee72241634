import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import { succeeded } from '../../client/api-result'
import { orvix } from '../../client/orvix'
import type { SearchParams } from '../../client/records/search'
import { LatestOnly } from '../../tools/latest-only'
import { lazyService } from '../../tools/lazy-service'
import { sameContent } from '../../tools/same-content'

/** A value by which products can be filtered, like the country France. */
export interface FilterValue {
  name: string
  /** The name of the search parameter for this value, like "additional_properties[country][]". */
  key: string
  /** How many products have this value. */
  count: number
  /** Whether the shopper has ticked this value. Views change this. */
  selected: boolean
}

/** The shopper's last change in the filter. It adds or removes the breadcrumb with this title and id. */
export interface FilterChange {
  type: 'filter-added' | 'filter-removed' | 'filter-cleared'
  title?: string
  id?: string
}

type PropertyValues = [property: string, values: FilterValue[]]

const SORTED_PRICE_RANGES = ['Under $15', '$15 to $30', '$30 to $60', '$60 to $100', '$100 or more']

/** The parameters that don't say which products are wanted. A filtered search leaves them out. */
const PARAMS_NOT_IN_FILTERED_SEARCH = [
  'api_key',
  'merchant_id',
  'sdk_guid',
  'client_origin',
  'skip',
  'limit',
  'order',
]

/**
 * The values by which the products of a search can be filtered. All lists of products share this service: a
 * new list shows the known values at once, while its own values load.
 */
export class ProductFilterService {
  isLoading = false
  hasFailed = false
  /** The property whose values all show, because the shopper has tapped "Show More". */
  expandedProperty?: string
  /** The value that was last ticked by keyboard. Its checkbox gets the focus when the filter is drawn again. */
  valueTickedByKeyboard?: FilterValue
  private valuesByProperty = new Map<string, FilterValue[]>()
  private merchantId?: string
  /** The search whose products are filtered. */
  private search: SearchParams = {}
  private readonly latestRequest = new LatestOnly()

  /** Loads the values for a search, each with its number of products. */
  async load(merchantId: string | undefined, search: SearchParams = {}): Promise<void> {
    const isLatest = this.latestRequest.start()
    this.merchantId = merchantId
    this.search = { ...search }
    this.tickValuesOfSearch()
    this.isLoading = Boolean(merchantId)
    if (!merchantId) return
    const answer = await orvix()
      .products.getAdditionalPropertiesStats(merchantId, { ...search, include_price_range: true })
      .catch(() => undefined)
    if (!isLatest()) return
    this.isLoading = false
    this.hasFailed = !succeeded(answer)
    if (!this.hasFailed) this.updateValues(answer?.data?.additional_properties ?? {})
  }

  /** Whether the filter's values were last requested for this store and this search. */
  isCurrentSearch(merchantId: string | undefined, search: SearchParams = {}): boolean {
    return merchantId === this.merchantId && sameContent({ ...search }, this.search)
  }

  /** The properties with their values, as shown: prices first. Of the others, the most common values are first. */
  get valueGroups(): PropertyValues[] {
    const groups = [...this.valuesByProperty].map(
      ([property, values]): PropertyValues => [
        property,
        [...values].sort(
          property === 'price_range'
            ? (a, b) => SORTED_PRICE_RANGES.indexOf(a.name) - SORTED_PRICE_RANGES.indexOf(b.name)
            : (a, b) => b.count - a.count,
        ),
      ],
    )
    const isPrice = ([property]: PropertyValues) => property === 'price_range'
    return groups.sort((a, b) => Number(isPrice(b)) - Number(isPrice(a)))
  }

  /**
   * The search for products that match the ticked values. It begins at the first page of results, in the
   * default order.
   */
  get filteredSearch(): SearchParams {
    const others = Object.entries(this.search).filter(
      ([name]) =>
        !PARAMS_NOT_IN_FILTERED_SEARCH.includes(name) && !name.includes('additional_properties'),
    )
    return { ...this.tickedValues, ...Object.fromEntries(others) }
  }

  /** The names of the ticked values, by property. */
  get tickedValues(): Record<string, string[]> {
    const names: Record<string, string[]> = {}
    for (const { key, name, selected } of this.allValues) {
      if (selected) names[key] = [...(names[key] ?? []), name]
    }
    return names
  }

  /** Copies a tick from the filter on phones, which may still have the values of an earlier answer. */
  updateTick({ key, name, selected }: FilterValue) {
    const ownValue = this.allValues.find(value => value.key === key && value.name === name)
    if (ownValue) ownValue.selected = selected
  }

  clear() {
    for (const value of this.allValues) value.selected = false
    widgetAnalytics.trackEvent('ProductFilter', 'clearParams')
  }

  private get allValues(): FilterValue[] {
    return [...this.valuesByProperty.values()].flat()
  }

  /** If a search finds nothing, the earlier values still show, so that the shopper can untick some. */
  private updateValues(counts: Record<string, Record<string, number>>) {
    const found = Object.entries(counts)
    if (!found.length) {
      for (const value of this.allValues) value.count = 0
      return
    }
    this.valuesByProperty = new Map(
      found.map(([property, values]) => [
        property,
        Object.entries(values).map(([name, count]) => createFilterValue(property, name, count)),
      ]),
    )
    this.tickValuesOfSearch()
  }

  /**
   * Ticks the values by which the search is already filtered. If no product has such a value, the value is
   * added to the list, so that the shopper can untick it.
   */
  private tickValuesOfSearch() {
    for (const value of this.allValues) value.selected = false
    for (const [property, names] of findValuesInSearch(this.search)) {
      const values = this.valuesByProperty.get(property) ?? []
      this.valuesByProperty.set(property, values)
      for (const name of names) {
        const known = values.find(value => value.name.toLowerCase() === name.toLowerCase())
        if (known) known.selected = true
        else values.push({ ...createFilterValue(property, name, 0), selected: true })
      }
    }
  }
}

export const productFilter = lazyService(() => new ProductFilterService())

function createFilterValue(property: string, name: string, count: number): FilterValue {
  return { name, key: `additional_properties[${property}][]`, count, selected: false }
}

/**
 * The values by which a search is filtered. The search has a parameter for each property, or one parameter
 * `additional_properties` for all of them.
 */
function findValuesInSearch(search: SearchParams): [property: string, names: string[]][] {
  const separate = Object.entries(search).flatMap(([key, names]): [string, unknown][] => {
    const [, property] = /^additional_properties\[(.+)\]\[\]/i.exec(key) ?? []
    return property ? [[property, names]] : []
  })
  const combined = Object.entries(Object(search.additional_properties))
  return [...combined, ...separate].map(([property, names]) => [
    property,
    [names].flat().filter(name => typeof name === 'string'),
  ])
}

import { widgetAnalytics } from '../../bridge/analytics/widget-analytics'
import { succeeded } from '../../client/api-result'
import { orvix } from '../../client/orvix'
import type { SearchParams } from '../../client/records/search'
import { latestOnly } from '../../tools/latest-only'
import { sameContent } from '../../tools/same-content'
import { service } from '../../tools/service'

/** What products can have in common, like the country France. A view ticks it by its flag. */
export interface FilterValue {
  name: string
  /** The search parameter that lists its property's chosen values. */
  key: string
  /** How many products have it. */
  count: number
  selected: boolean
}

/** What the shopper has just done to the filter; the page keeps its path of steps by it. */
export interface FilterChange {
  type: 'filter-added' | 'filter-removed' | 'filter-cleared'
  title?: string
  id?: string
}

type Groups = [property: string, values: FilterValue[]][]

const PRICES = ['Under $15', '$15 to $30', '$30 to $60', '$60 to $100', '$100 or more']

/** Not the filter's to keep: who asks, where a page of results begins, and how they are sorted. */
const PASSING = ['api_key', 'merchant_id', 'sdk_guid', 'client_origin', 'skip', 'limit', 'order']

/**
 * By what a search's products can be narrowed. A page has one, whatever views show it: a view that
 * opens begins with what the one before it knew.
 */
export class ProductFilterService {
  isLoading = false
  /** Whether the last counts got lost on their way. */
  hasFailed = false
  /** The property that shows all its values, and the value ticked last by keyboard: new views go on from there. */
  expandedProperty?: string
  tickedByKeyboard?: FilterValue
  private values = new Map<string, FilterValue[]>()
  private merchantId?: string
  private search: SearchParams = {}
  private readonly questions = latestOnly()

  /** Takes over a search: ticks what it is narrowed by already, and counts its products. */
  async load(merchantId: string | undefined, search: SearchParams = {}): Promise<void> {
    const isLatest = this.questions()
    this.merchantId = merchantId
    this.search = { ...search }
    this.tick()
    this.isLoading = Boolean(merchantId)
    if (!merchantId) return
    const answer = await orvix()
      .products.getAdditionalPropertiesStats(merchantId, { ...search, include_price_range: true })
      .catch(() => undefined)
    if (!isLatest()) return
    this.isLoading = false
    this.hasFailed = !succeeded(answer)
    if (!this.hasFailed) this.take(answer?.data?.additional_properties ?? {})
  }

  /** Whether it was this search that was loaded last. */
  isSameSearch(merchantId: string | undefined, search: SearchParams = {}): boolean {
    return merchantId === this.merchantId && sameContent({ ...search }, this.search)
  }

  /** In the order in which they are shown: prices first, and of everything else the most common. */
  get groups(): Groups {
    const groups: Groups = [...this.values].map(([property, values]) => [
      property,
      [...values].sort(
        property === 'price_range'
          ? (a, b) => PRICES.indexOf(a.name) - PRICES.indexOf(b.name)
          : (a, b) => b.count - a.count,
      ),
    ])
    const isPrice = ([property]: Groups[number]) => property === 'price_range'
    return groups.sort((a, b) => Number(isPrice(b)) - Number(isPrice(a)))
  }

  /** The search with what is ticked now. It begins at its first page, and unsorted. */
  get query(): SearchParams {
    const query: Record<string, string[]> = {}
    for (const { key, name, selected } of this.all) {
      if (selected) query[key] = [...(query[key] ?? []), name]
    }
    const others = Object.entries(this.search).filter(
      ([name]) => !PASSING.includes(name) && !name.includes('additional_properties'),
    )
    return { ...query, ...Object.fromEntries(others) }
  }

  /** Takes over a tick from an element: it may have been given these values before the last counts. */
  applyTick({ key, name, selected }: FilterValue) {
    const own = this.all.find(value => value.key === key && value.name === name)
    if (own) own.selected = selected
  }

  clear() {
    for (const value of this.all) value.selected = false
    widgetAnalytics.trackEvent('ProductFilter', 'clearParams')
  }

  private get all(): FilterValue[] {
    return [...this.values.values()].flat()
  }

  /** Where nothing was found the shopper still sees by what, to take some of it back. */
  private take(counts: Record<string, Record<string, number>>) {
    const found = Object.entries(counts)
    if (!found.length) {
      for (const value of this.all) value.count = 0
      return
    }
    this.values = new Map(
      found.map(([property, values]) => [
        property,
        Object.entries(values).map(([name, count]) => filterValue(property, name, count)),
      ]),
    )
    this.tick()
  }

  /** What is searched for but was not counted is listed, too: nobody could take it out otherwise. */
  private tick() {
    for (const value of this.all) value.selected = false
    for (const [property, names] of chosenIn(this.search)) {
      const values = this.values.get(property) ?? []
      this.values.set(property, values)
      for (const name of names) {
        const known = values.find(value => value.name.toLowerCase() === name.toLowerCase())
        if (known) known.selected = true
        else values.push({ ...filterValue(property, name, 0), selected: true })
      }
    }
  }
}

export const productFilter = service(() => new ProductFilterService())

function filterValue(property: string, name: string, count: number): FilterValue {
  return { name, key: `additional_properties[${property}][]`, count, selected: false }
}

/** Searches name their properties each by itself, or all in one record. */
function chosenIn(search: SearchParams): [property: string, names: string[]][] {
  const each = Object.entries(search).flatMap(([key, names]): [string, unknown][] => {
    const [, property] = /^additional_properties\[(.+)\]\[\]/i.exec(key) ?? []
    return property ? [[property, names]] : []
  })
  const together = Object.entries(Object(search.additional_properties))
  return [...together, ...each].map(([property, names]) => [
    property,
    [names].flat().filter(name => typeof name === 'string'),
  ])
}

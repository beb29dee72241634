import { Component } from 'preact'
import type { SearchParams } from '../../client/records/search'
import { Skeleton } from '../../pieces/skeleton'
import { Spinner } from '../../pieces/spinner'
import { unheard } from '../../tools/unheard'
import { refresh } from '../../view/refresh'
import { FilterCover } from './filter-cover'
import { FilterGroups } from './filter-groups'
import { type FilterChange, type FilterValue, productFilter } from './product-filter-service'
import { changeOf, reportedQuery } from './report-change'

interface FilterPanelProps {
  merchantId?: string
  /** The search whose products are shown beside. */
  queryParams: SearchParams
  storeUrl?: string
  /** Told at each tick: the page shows the new search. */
  onParamsChanged(query: SearchParams, change: FilterChange): void
  /** Takes the panel away again, where it covers the page. */
  toggleFilter?(): void
}

/** On a phone it covers the page, in place of standing beside the products. */
export const coversPage = () => innerWidth <= 700

/** The filter beside a list of products, or over it on a phone. */
export class FilterPanel extends Component<FilterPanelProps> {
  override componentWillMount() {
    this.load()
  }

  override componentDidMount() {
    window.addEventListener('resize', refresh)
  }

  /** Another page's panel may have been there since, and left its own search. */
  override componentDidUpdate() {
    const { merchantId, queryParams } = this.props
    if (!productFilter().isAbout(merchantId, queryParams)) this.load()
  }

  override componentWillUnmount() {
    window.removeEventListener('resize', refresh)
  }

  private readonly load = () => {
    unheard(productFilter().load(this.props.merchantId, this.props.queryParams))
  }

  private readonly toggle = (value: FilterValue) => {
    this.props.onParamsChanged(reportedQuery(), changeOf(value))
  }

  private readonly clear = () => {
    productFilter().clear()
    this.props.onParamsChanged(reportedQuery(), { type: 'filter-cleared' })
  }

  render({ queryParams, storeUrl, toggleFilter }: FilterPanelProps) {
    if (coversPage())
      return <FilterCover queryParams={queryParams} onToggle={this.toggle} onClose={toggleFilter} />
    return (
      <aside class="products-filter-desktop" aria-label="Filter">
        <div class="filter-head">
          <h2>
            <i class="fa fa-sliders fa-small" /> Filter
          </h2>
          <button type="button" class="pm-clear-button pm-note" onClick={this.clear}>
            Clear All
          </button>
        </div>
        <FilterGroups hasLinks storeUrl={storeUrl} onToggle={this.toggle} />
        <FilterState onRetry={this.load} />
      </aside>
    )
  }
}

/** What there is to say while values are fetched, and when that failed. */
export function FilterState({ onRetry }: { onRetry(): void }) {
  const { isLoading, hasFailed, groups } = productFilter()
  if (isLoading && !groups.length) return <Skeleton lines={['50%', '90%', '80%', '85%', '60%']} />
  if (isLoading)
    return (
      <div class="filter-loading" role="status" aria-label="Loading">
        <Spinner />
      </div>
    )
  if (!hasFailed) return null
  return (
    <div class="filter-failed" role="alert">
      <p class="pm-note">The filters didn’t load. Your connection may be weak.</p>
      <button type="button" class="button-pellmora-outline" onClick={onRetry}>
        Try again
      </button>
    </div>
  )
}

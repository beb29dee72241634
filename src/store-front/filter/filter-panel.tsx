import { Component } from 'preact'
import type { SearchParams } from '../../client/records/search'
import { Skeleton } from '../../pieces/skeleton'
import { SpinnerIcon } from '../../pieces/spinner'
import { inBackground } from '../../tools/in-background'
import { redraw } from '../../view/redraw'
import { FilterGroups } from './filter-groups'
import { FilterOverlay } from './filter-overlay'
import { type FilterChange, type FilterValue, productFilter } from './product-filter-service'
import { toFilterChange, trackAndGetFilteredSearch } from './track-filtered-search'

interface FilterPanelProps {
  merchantId?: string
  /** The search whose products the page lists. */
  queryParams: SearchParams
  storeUrl?: string
  /** Called after each change of the filter, with the search for the products that now match. */
  onParamsChanged(query: SearchParams, change: FilterChange): void
  /** Opens the filter over the page on a phone, or closes it. */
  toggleFilter?(): void
}

/** Whether the filter covers the page, as on a phone. On wider screens it is beside the products. */
export const filterCoversPage = () => innerWidth <= 700

/** The filter beside a list of products, or over it on a phone. */
export class FilterPanel extends Component<FilterPanelProps> {
  override componentWillMount() {
    this.load()
  }

  override componentDidMount() {
    window.addEventListener('resize', redraw)
  }

  /** All product lists share one filter. If another list has loaded its values, this list loads its own. */
  override componentDidUpdate() {
    const { merchantId, queryParams } = this.props
    if (!productFilter().isCurrentSearch(merchantId, queryParams)) this.load()
  }

  override componentWillUnmount() {
    window.removeEventListener('resize', redraw)
  }

  private readonly load = () => {
    inBackground(productFilter().load(this.props.merchantId, this.props.queryParams))
  }

  private readonly onValueToggle = (value: FilterValue) => {
    this.props.onParamsChanged(trackAndGetFilteredSearch(), toFilterChange(value))
  }

  private readonly clearAll = () => {
    productFilter().clear()
    this.props.onParamsChanged(trackAndGetFilteredSearch(), { type: 'filter-cleared' })
  }

  render({ queryParams, storeUrl, toggleFilter }: FilterPanelProps) {
    if (filterCoversPage())
      return (
        <FilterOverlay
          queryParams={queryParams}
          onValueToggle={this.onValueToggle}
          onClose={toggleFilter}
        />
      )
    return (
      <aside class="products-filter-desktop" aria-label="Filter">
        <div class="filter-head">
          <h2>
            <i class="fa fa-sliders fa-small" /> Filter
          </h2>
          <button type="button" class="pm-clear-button pm-note" onClick={this.clearAll}>
            Clear All
          </button>
        </div>
        <FilterGroups hasLinks storeUrl={storeUrl} onValueToggle={this.onValueToggle} />
        <FilterStatus onRetry={this.load} />
      </aside>
    )
  }
}

/** Shows that the filter's values are loading, or that they didn't load. */
export function FilterStatus({ onRetry }: { onRetry(): void }) {
  const { isLoading, hasFailed, valueGroups } = productFilter()
  if (isLoading && !valueGroups.length)
    return <Skeleton lines={['50%', '90%', '80%', '85%', '60%']} />
  if (isLoading)
    return (
      <div class="filter-loading" role="status" aria-label="Loading">
        <SpinnerIcon />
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

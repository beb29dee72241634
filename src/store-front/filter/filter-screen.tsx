/*
 * Draws a full-screen filter with sort buttons, the filter's values and a "Done" button, on top of
 * the filter service that all product lists share. The ticks live in that service, while the sort
 * order and the last change are held here. A tick or a sort choice reads the filtered search,
 * notes the change and loads new counts. "Done" reads the search once more, adds the sort order
 * and hands it to the caller with the last change.
 */
import { Component } from 'preact'
import type { SearchParams } from '../../client/records/search'
import { FixedAriaLabelButton } from '../../pieces/fixed-aria-label-button'
import { inBackground } from '../../tools/in-background'
import { isBlank } from '../../tools/is-blank'
import { FilterGroups } from './filter-groups'
import { FilterStatus } from './filter-panel'
import { type FilterChange, type FilterValue, productFilter } from './product-filter-service'
import { toFilterChange, trackAndGetFilteredSearch } from './track-filtered-search'

interface FilterScreenProps {
  merchantId?: string
  queryParams: SearchParams
  /** Called by "Done". `change` is the last change that the shopper has made in the filter. */
  onSubmitParams(query: SearchParams, change: FilterChange | null): void
  onClose(): void
}

const SORT_ORDERS = [
  { name: 'Name: A - Z', order: 'name asc' },
  { name: 'Name: Z - A', order: 'name desc' },
  { name: 'Price: Low - High', order: 'price asc' },
  { name: 'Price: High - Low', order: 'price desc' },
]

/** The phone app's filter. The list of products behind it changes only when the shopper taps "Done". */
export class FilterScreen extends Component<FilterScreenProps> {
  /**
   * Kept here because the service's `filteredSearch` leaves out `order`. While this is undefined,
   * "Done" submits a search without an order.
   */
  private sortOrder?: string
  /**
   * Holds one change at most: after ticks on France and then Italy it names Italy, though the
   * search has both. Null if the shopper has changed nothing.
   */
  private lastChange: FilterChange | null = null

  override componentWillMount() {
    this.load(this.props.queryParams)
  }

  /**
   * The service stores the query and sets its ticks before it waits for the backend, so a tap
   * during loading already builds on this query.
   */
  private load(query: SearchParams) {
    inBackground(productFilter().load(this.props.merchantId, query))
  }

  /** Keeps the change until a tap on "Done", and loads how many products each choice in the filter now has. */
  private readonly onFilterChange = (value: Pick<FilterValue, 'name' | 'selected'>) => {
    // Must be read before `load`, which unticks all values and then ticks just those in the query
    // it gets.
    const query = trackAndGetFilteredSearch()
    this.lastChange = toFilterChange(value)
    // Replaces the title alone; `id` keeps the name of the value.
    if (isBlank(query)) this.lastChange.title = 'Filter'
    this.load(query)
  }

  private readonly clearAll = () => {
    // Unticking comes first: a search read before it would still hold the ticks, and `load` would
    // set them again.
    productFilter().clear()
    this.lastChange = { type: 'filter-cleared' }
    this.load(trackAndGetFilteredSearch())
  }

  private readonly submit = () => {
    const query = trackAndGetFilteredSearch()
    this.props.onSubmitParams(
      this.sortOrder ? { ...query, order: this.sortOrder } : query,
      this.lastChange,
    )
  }

  render({ onClose }: FilterScreenProps) {
    return (
      <div class="pm-screen products-filter-mobile">
        <header class="widget-header pm-header-background">
          <FixedAriaLabelButton
            fixedAriaLabel="close-filter-products"
            class="pm-icon-button"
            icon="fa-times"
            iconOnly
            onClick={onClose}
          >
            Close
          </FixedAriaLabelButton>
          <h1 class="title">Filter</h1>
          <FixedAriaLabelButton
            fixedAriaLabel="clear-filter"
            class="pm-clear-button"
            onClick={this.clearAll}
          >
            Clear
          </FixedAriaLabelButton>
        </header>
        <div class="pm-content">
          <section class="filter-group" aria-label="sort-by" aria-labelledby="pm-sort-by">
            <h2 id="pm-sort-by">Sort By:</h2>
            {SORT_ORDERS.map(({ name, order }) => this.renderSortButton(name, order))}
          </section>
          <FilterGroups headingTag="h2" onValueToggle={this.onFilterChange} />
          <FilterStatus onRetry={() => this.load(productFilter().filteredSearch)} />
        </div>
        <footer class="filter-foot">
          <FixedAriaLabelButton fixedAriaLabel="run-filter" class="pm-btn" onClick={this.submit}>
            Done
          </FixedAriaLabelButton>
        </footer>
      </div>
    )
  }

  private renderSortButton(name: string, order: string) {
    const isChosen = order === this.sortOrder
    return (
      <FixedAriaLabelButton
        key={order}
        fixedAriaLabel="sort-by-item"
        icon={isChosen ? 'fa-check-circle' : 'fa-circle-o'}
        class={`filter-value ${isChosen ? 'item-selected' : ''}`}
        aria-pressed={isChosen}
        onClick={() => {
          this.sortOrder = isChosen ? undefined : order
          // A sort choice is noted like a tick. The first tap on "Price: Low - High" sets `price
          // asc` and notes `filter-added`; a second tap unsets it and notes `filter-removed`.
          this.onFilterChange({ name, selected: !isChosen })
        }}
      >
        {name}
      </FixedAriaLabelButton>
    )
  }
}

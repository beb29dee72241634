import { Component } from 'preact'
import type { SearchParams } from '../../client/records/search'
import { FixedLabelButton } from '../../pieces/fixed-label-button'
import { inBackground } from '../../tools/in-background'
import { isBlank } from '../../tools/is-blank'
import { FilterGroups } from './filter-groups'
import { FilterStatus } from './filter-panel'
import { type FilterChange, type FilterValue, productFilter } from './product-filter-service'
import { filterChangeOf, trackFilterQuery } from './track-filter-query'

interface FilterScreenProps {
  merchantId?: string
  /** The search that the screen begins with. */
  queryParams: SearchParams
  /** Called by "Done", with the new search and the last change. */
  onSubmitParams(query: SearchParams, change: FilterChange | null): void
  onClose(): void
}

const ORDERS = [
  { name: 'Name: A - Z', order: 'name asc' },
  { name: 'Name: Z - A', order: 'name desc' },
  { name: 'Price: Low - High', order: 'price asc' },
  { name: 'Price: High - Low', order: 'price desc' },
]

/**
 * The phone app's filter. After each tick, the numbers of products change, but the list behind the filter
 * changes only with "Done".
 */
export class FilterScreen extends Component<FilterScreenProps> {
  private order?: string
  private change: FilterChange | null = null

  override componentWillMount() {
    this.load(this.props.queryParams)
  }

  private load(query: SearchParams) {
    inBackground(productFilter().load(this.props.merchantId, query))
  }

  private readonly toggle = (value: Pick<FilterValue, 'name' | 'selected'>) => {
    const query = trackFilterQuery()
    this.change = filterChangeOf(value)
    if (isBlank(query)) this.change.title = 'Filter'
    this.load(query)
  }

  private readonly clear = () => {
    productFilter().clear()
    this.change = { type: 'filter-cleared' }
    this.load(trackFilterQuery())
  }

  private readonly submit = () => {
    const query = trackFilterQuery()
    this.props.onSubmitParams(this.order ? { ...query, order: this.order } : query, this.change)
  }

  render({ onClose }: FilterScreenProps) {
    return (
      <div class="pm-screen products-filter-mobile">
        <header class="widget-header pm-header-background">
          <FixedLabelButton
            label="close-filter-products"
            class="pm-icon-button"
            icon="fa-times"
            iconOnly
            onClick={onClose}
          >
            Close
          </FixedLabelButton>
          <h1 class="title">Filter</h1>
          <FixedLabelButton label="clear-filter" class="pm-clear-button" onClick={this.clear}>
            Clear
          </FixedLabelButton>
        </header>
        <div class="pm-content">
          <section class="filter-group" aria-label="sort-by" aria-labelledby="pm-sort-by">
            <h2 id="pm-sort-by">Sort By:</h2>
            {ORDERS.map(({ name, order }) => this.orderButton(name, order))}
          </section>
          <FilterGroups heading="h2" onToggle={this.toggle} />
          <FilterStatus onRetry={() => this.load(productFilter().query)} />
        </div>
        <footer class="filter-foot">
          <FixedLabelButton label="run-filter" class="pm-btn" onClick={this.submit}>
            Done
          </FixedLabelButton>
        </footer>
      </div>
    )
  }

  private orderButton(name: string, order: string) {
    const isChosen = order === this.order
    return (
      <FixedLabelButton
        key={order}
        label="sort-by-item"
        icon={isChosen ? 'fa-check-circle' : 'fa-circle-o'}
        class={`filter-value ${isChosen ? 'item-selected' : ''}`}
        aria-pressed={isChosen}
        onClick={() => {
          this.order = isChosen ? undefined : order
          this.toggle({ name, selected: !isChosen })
        }}
      >
        {name}
      </FixedLabelButton>
    )
  }
}

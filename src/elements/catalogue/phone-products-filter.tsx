import { Component, createRef } from 'preact'
import { recoverFocusIn } from '../../pieces/recover-focus'
import { StepBack } from '../../pieces/step-back'
import { titleCase } from '../../tools/capitalize'

interface FilterValue {
  name: string
  count?: number
  selected?: boolean
}

interface ProductsFilterProps {
  /**
   * All values of each filter, by the filter's name. Undefined until they have loaded. When the shopper ticks a
   * value, `selected` changes in the given object, not in a copy.
   */
  currentParams?: Record<string, FilterValue[]>
  /** Not used, though pages set it: `currentParams` says which values are chosen. */
  queryParams?: object
  /** Called with the one value that the shopper has chosen or cleared. */
  paramsChanged?(value: FilterValue): void
  onClose?(): void
}

/**
 * The product filter on a phone: first a list of all filters, then the values of the filter that the shopper
 * has opened.
 */
export class PhoneProductsFilter extends Component<ProductsFilterProps> {
  /** The name of the filter whose values show. Undefined while the list of all filters shows. */
  private openFilterName?: string
  private readonly element = createRef<HTMLDivElement>()

  /** The button that the shopper has just used isn't on the new screen, and with it the focus is gone. */
  override componentDidUpdate() {
    recoverFocusIn(this.element.current)
  }

  private readonly showAllFilters = () => {
    this.openFilterName = undefined
  }

  private toggle(value: FilterValue) {
    value.selected = !value.selected
    this.props.paramsChanged?.(value)
  }

  render({ currentParams, onClose }: ProductsFilterProps) {
    const { openFilterName } = this
    return (
      <div ref={this.element} class="pm-screen products-filter">
        <header class="widget-header pm-header-background">
          {openFilterName === undefined ? (
            <i class="fa fa-sliders filter-mark" />
          ) : (
            <>
              <StepBack onBack={this.showAllFilters} />
              <button
                type="button"
                class="go-back-button pm-icon-button"
                aria-label="Back"
                onClick={this.showAllFilters}
              >
                <i class="fa fa-arrow-left" />
              </button>
            </>
          )}
          <h1 class="title">
            {openFilterName === undefined ? 'Filters' : beautifyKey(openFilterName)}
          </h1>
          <button
            type="button"
            class="close-button pm-icon-button"
            aria-label="Close"
            onClick={() => onClose?.()}
          >
            <i class="fa fa-times" />
          </button>
        </header>
        <div class="pm-content">
          {!currentParams && <p class="pm-note products-filter-loading">Loading Filters...</p>}
          {currentParams &&
            openFilterName === undefined &&
            this.renderFilters(Object.entries(currentParams))}
          {openFilterName !== undefined &&
            currentParams?.[openFilterName]?.map(value => (
              <label key={value.name} class={`pm-item ${value.selected ? 'item-selected' : ''}`}>
                <input
                  type="checkbox"
                  class="pm-check"
                  checked={value.selected ?? false}
                  onChange={() => this.toggle(value)}
                />
                <span class="filter-name">{value.name}</span>
                <span class="pm-item-end pm-note">({value.count ?? 0})</span>
              </label>
            ))}
        </div>
      </div>
    )
  }

  private renderFilters(filters: [key: string, values: FilterValue[]][]) {
    return filters.map(([key, values]) => (
      <button
        key={key}
        type="button"
        class="pm-item"
        onClick={() => {
          this.openFilterName = key
        }}
      >
        {beautifyKey(key)}
        <span class="pm-item-end pm-note">
          {values
            .filter(({ selected }) => selected)
            .map(({ name }) => name)
            .join(', ')}
        </span>
        <i class="fa fa-chevron-right fa-small" />
      </button>
    ))
  }
}

/** Turns "basic_category" into "Basic Category". A key in capitals, like "ABV", stays as it is. */
function beautifyKey(key: string): string {
  const words = key.replaceAll('_', ' ')
  return words === words.toUpperCase() ? words : (titleCase(words) ?? words)
}

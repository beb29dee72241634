/*
 * Draws a filter in two steps: a list of titles, and, once a title is clicked, checkboxes for its
 * values. `key` holds the open filter, and the header and the content both depend on it. A tick is
 * written into the host's record and then reported, so the titles can list the ticked values from
 * the same records.
 */
import { Component } from 'preact'
import { titleCase } from '../../tools/capitalize'

/**
 * `name` identifies a value within its filter, because the list uses it as the Preact key. A
 * missing `count` shows as 0, and a missing `selected` as no tick.
 */
interface FilterValue {
  name: string
  count?: number
  selected?: boolean
}

interface ProductsFilterProps {
  /** The host's own records: a tick is written into them. Missing while they load. */
  currentParams?: Record<string, FilterValue[]>
  /** Hosts set the search as well; the values say what of it is chosen. */
  queryParams?: object
  /**
   * Gets the very record from `currentParams`, with `selected` already changed. It isn't told
   * which filter the record belongs to.
   */
  paramsChanged?(value: FilterValue): void
  onClose?(): void
}

/** The filter on a phone: first what to filter by, then its values. */
export class ProductsFilterContainer extends Component<ProductsFilterProps> {
  /**
   * Undefined means that the titles show. The checks compare with undefined, so even an empty
   * string would count as an open filter.
   */
  private key?: string

  /**
   * The record changes before the call, so the host reads the new state. A missing `selected`
   * becomes true, and the next tick makes it false.
   */
  private flip(value: FilterValue) {
    value.selected = !value.selected
    this.props.paramsChanged?.(value)
  }

  render({ currentParams, onClose }: ProductsFilterProps) {
    const { key } = this
    return (
      <div class="pm-screen products-filter">
        <header class="widget-header pm-header-background">
          {key === undefined ? (
            <i class="fa fa-sliders filter-mark" />
          ) : (
            <button
              type="button"
              class="go-back-button pm-icon-button"
              aria-label="Back"
              onClick={() => {
                // Going back loses no ticks, because they are in the host's records and not in
                // this component.
                this.key = undefined
              }}
            >
              <i class="fa fa-arrow-left" />
            </button>
          )}
          <h1 class="title">{key === undefined ? 'Filters' : beautifyKey(key)}</h1>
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
          {currentParams && key === undefined && this.titles(Object.entries(currentParams))}
          {key !== undefined &&
            currentParams?.[key]?.map(value => (
              <label key={value.name} class={`pm-item ${value.selected ? 'item-selected' : ''}`}>
                <input
                  type="checkbox"
                  class="pm-check"
                  checked={value.selected ?? false}
                  onChange={() => this.flip(value)}
                />
                <span class="filter-name">{value.name}</span>
                <span class="pm-item-end pm-note">({value.count ?? 0})</span>
              </label>
            ))}
        </div>
      </div>
    )
  }

  /**
   * The text at the end of a title joins the ticked names: with "Red" and "White" ticked it is
   * "Red, White", and with none it is empty.
   */
  private titles(filters: [key: string, values: FilterValue[]][]) {
    return filters.map(([key, values]) => (
      <button
        key={key}
        type="button"
        class="pm-item"
        onClick={() => {
          this.key = key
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

/** "Basic Category"; what is all capitals, like "ABV", stays so. */
function beautifyKey(key: string): string {
  // The underscores go first, so "BASIC_CATEGORY" becomes "BASIC CATEGORY" and counts as all
  // capitals. If `titleCase` returns nothing, the words stay as they are.
  const words = key.replaceAll('_', ' ')
  return words === words.toUpperCase() ? words : (titleCase(words) ?? words)
}

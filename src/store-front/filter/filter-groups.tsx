import { Component } from 'preact'
import { ChoiceLink } from '../../pieces/choice-link'
import { capitalize } from '../../tools/capitalize'
import { storeUrlWithParams } from '../../tools/store-page-url'
import { type FilterValue, productFilter } from './product-filter-service'

interface FilterGroupsProps {
  onValueToggle(value: FilterValue): void
  /** Makes each value a link, which the shopper can open in a new tab. */
  hasLinks?: boolean
  /** The URL of the page that the values' links open. Without it, they open this page. */
  storeUrl?: string
  headingTag?: 'h2' | 'h3'
}

/** How many values of a property show until the shopper taps "Show More". */
const MAX_VALUES_WHEN_COLLAPSED = 5

/** For each property of the products, like the country, a group of checkboxes with its values. */
export class FilterGroups extends Component<FilterGroupsProps> {
  render() {
    const filter = productFilter()
    const Heading = this.props.headingTag ?? 'h3'
    return filter.valueGroups.map(([property, values]) => {
      const isExpanded = property === filter.expandedProperty
      return (
        <section key={property} class="filter-group">
          <Heading>{capitalize(property, true)}</Heading>
          {values
            // A ticked value always shows.
            .filter(
              ({ selected }, index) => isExpanded || index < MAX_VALUES_WHEN_COLLAPSED || selected,
            )
            .map(value => this.renderValue(property, value))}
          {(isExpanded || values.length > MAX_VALUES_WHEN_COLLAPSED) && (
            <button
              type="button"
              class="pm-clear-button pm-note"
              aria-expanded={isExpanded}
              onClick={() => {
                filter.expandedProperty = isExpanded ? undefined : property
              }}
            >
              Show {isExpanded ? 'Less' : 'More'}
            </button>
          )}
        </section>
      )
    })
  }

  private renderValue(property: string, value: FilterValue) {
    const { onValueToggle, hasLinks, storeUrl } = this.props
    const { name, count, selected } = value
    const toggle = () => {
      value.selected = !value.selected
      const isByKey = document.activeElement?.matches(':focus-visible')
      productFilter().valueTickedByKeyboard = isByKey ? value : undefined
      onValueToggle(value)
    }
    const params = { [property]: name }
    return (
      <label key={name} class={`filter-value ${selected ? 'item-selected' : ''}`}>
        <input
          ref={productFilter().valueTickedByKeyboard === value ? takeFocus : undefined}
          class="pm-check"
          type="checkbox"
          checked={selected}
          onChange={toggle}
        />
        {hasLinks ? (
          <ChoiceLink
            class="filter-name"
            href={storeUrlWithParams(storeUrl, params) ?? `?${new URLSearchParams(params)}`}
            tabIndex={-1}
            onChoose={toggle}
          >
            {name}
          </ChoiceLink>
        ) : (
          <span class="filter-name">{name}</span>
        )}
        <span class="count">({count})</span>
      </label>
    )
  }
}

/**
 * Gives the focus to the checkbox that was ticked by keyboard. A tick can open another page, where the same
 * checkbox is a new element.
 */
function takeFocus(input: HTMLInputElement | null) {
  if (input && document.activeElement === document.body) input.focus({ preventScroll: true })
}

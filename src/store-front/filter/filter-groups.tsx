import { Component } from 'preact'
import { ChoiceLink } from '../../pieces/choice-link'
import { capitalize } from '../../tools/capitalize'
import { storePageUrl } from '../../tools/store-page-url'
import { type FilterValue, productFilter } from './product-filter-service'

interface FilterGroupsProps {
  /** The value's flag says whether it is ticked now. */
  onToggle(value: FilterValue): void
  /** Makes each value a link as well. */
  hasLinks?: boolean
  /** The store's page, to which the links lead; without it, this one. */
  storeUrl?: string
  /** The properties' headings, which stand below the filter's own. */
  heading?: 'h2' | 'h3'
}

/** More are shown on demand, of one property at a time. */
const FEW = 5

/** All properties with their values to tick. */
export class FilterGroups extends Component<FilterGroupsProps> {
  render() {
    const filter = productFilter()
    const Heading = this.props.heading ?? 'h3'
    return filter.groups.map(([property, values]) => {
      const isWhole = property === filter.expandedProperty
      return (
        <section key={property} class="filter-group">
          <Heading>{capitalize(property, true)}</Heading>
          {values
            // What narrows the list is never out of sight.
            .filter(({ selected }, place) => isWhole || place < FEW || selected)
            .map(value => this.value(property, value))}
          {(isWhole || values.length > FEW) && (
            <button
              type="button"
              class="pm-clear-button pm-note"
              aria-expanded={isWhole}
              onClick={() => {
                filter.expandedProperty = isWhole ? undefined : property
              }}
            >
              Show {isWhole ? 'Less' : 'More'}
            </button>
          )}
        </section>
      )
    })
  }

  private value(property: string, value: FilterValue) {
    const { onToggle, hasLinks, storeUrl } = this.props
    const { name, count, selected } = value
    const toggle = () => {
      value.selected = !value.selected
      const isByKey = document.activeElement?.matches(':focus-visible')
      productFilter().tickedByKeyboard = isByKey ? value : undefined
      onToggle(value)
    }
    const params = { [property]: name }
    return (
      <label key={name} class={`filter-value ${selected ? 'item-selected' : ''}`}>
        <input
          ref={productFilter().tickedByKeyboard === value ? takeFocus : undefined}
          class="pm-check"
          type="checkbox"
          checked={selected}
          onChange={toggle}
        />
        {hasLinks ? (
          <ChoiceLink
            class="filter-name"
            href={storePageUrl(storeUrl, params) ?? `?${new URLSearchParams(params)}`}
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

/** A tick may open another page. Whoever ticks by keyboard goes on from the same place there. */
function takeFocus(input: HTMLInputElement | null) {
  if (input && document.activeElement === document.body) input.focus({ preventScroll: true })
}

import { Component } from 'preact'
import type { SearchParams } from '../../client/records/search'
import { openModal } from '../../pieces/modal'
import { ElementHost } from '../../view/element-host'
import { type FilterValue, productFilter } from './product-filter-service'

interface FilterCoverProps {
  /** The search whose products are below. */
  queryParams: SearchParams
  onToggle(value: FilterValue): void
  onClose?(): void
}

/** The open cover, and the list that it belongs to. */
let hide: (() => void) | undefined
let below: FilterOverlay | undefined

/** Whether a list that has just come is to have its filter over it. */
export const isFilterOpen = () => hide !== undefined

/**
 * The filter of a phone. It lies over the page until it is closed: each tick leads to another list,
 * which takes it over as it stands.
 */
export class FilterOverlay extends Component<FilterCoverProps> {
  override componentDidMount() {
    below = this
    hide ??= openModal(Filter, {
      outlivesScreen: true,
      onHidden() {
        const list = below
        hide = below = undefined
        list?.props.onClose?.()
      },
    })
  }

  override componentWillUnmount() {
    // The next list comes within the same drawing.
    queueMicrotask(() => {
      if (below !== this) return
      below = undefined
      hide?.()
    })
  }

  render() {
    return null
  }
}

function Filter() {
  const { groups, isLoading } = productFilter()
  const currentParams = groups.length || !isLoading ? Object.fromEntries(groups) : undefined
  return (
    <ElementHost
      name="pm-elements.products-filter-container"
      inputs={{
        queryParams: below?.props.queryParams,
        currentParams,
        paramsChanged: (value: FilterValue) => {
          productFilter().applyTick(value)
          below?.props.onToggle(value)
        },
        onClose: () => hide?.(),
      }}
    />
  )
}

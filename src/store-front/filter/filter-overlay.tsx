import { Component } from 'preact'
import type { SearchParams } from '../../client/records/search'
import { openModal } from '../../pieces/modal'
import { ElementHost } from '../../view/element-host'
import { type FilterValue, productFilter } from './product-filter-service'

interface FilterOverlayProps {
  queryParams: SearchParams
  onValueToggle(value: FilterValue): void
  onClose?(): void
}

/** Closes the open filter. Undefined while no filter is open. */
let hideFilter: (() => void) | undefined
/** The `FilterOverlay` of the product list that is behind the open filter. */
let currentOverlay: FilterOverlay | undefined

export const isFilterOpen = () => hideFilter !== undefined

/**
 * Opens the filter over the product list, on phones. When the shopper ticks a value, a new list with its own
 * `FilterOverlay` replaces the old one. The filter stays open, and then works for the new list.
 */
export class FilterOverlay extends Component<FilterOverlayProps> {
  override componentDidMount() {
    currentOverlay = this
    hideFilter ??= openModal(PhoneFilter, {
      outlivesScreen: true,
      onHidden() {
        const lastOverlay = currentOverlay
        hideFilter = currentOverlay = undefined
        lastOverlay?.props.onClose?.()
      },
    })
  }

  override componentWillUnmount() {
    // If a new list of products replaces the old list, the new `FilterOverlay` mounts in the same render. So
    // this code waits for the end of the render, and closes the filter only if there is no new list.
    queueMicrotask(() => {
      if (currentOverlay !== this) return
      currentOverlay = undefined
      hideFilter?.()
    })
  }

  render() {
    return null
  }
}

function PhoneFilter() {
  const { valueGroups, isLoading } = productFilter()
  // Without `currentParams`, the filter's custom element says that the values are loading.
  const currentParams =
    valueGroups.length || !isLoading ? Object.fromEntries(valueGroups) : undefined
  return (
    <ElementHost
      name="pm-elements.products-filter-container"
      inputs={{
        queryParams: currentOverlay?.props.queryParams,
        currentParams,
        paramsChanged: (value: FilterValue) => {
          productFilter().updateTick(value)
          currentOverlay?.props.onValueToggle(value)
        },
        onClose: () => hideFilter?.(),
      }}
    />
  )
}

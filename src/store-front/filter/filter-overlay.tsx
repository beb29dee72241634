import { Component } from 'preact'
import type { SearchParams } from '../../client/records/search'
import { openModal } from '../../pieces/modal'
import { recoverFocus } from '../../pieces/recover-focus'
import { ElementHost } from '../../view/element-host'
import { type FilterValue, productFilter } from './product-filter-service'

interface FilterOverlayProps {
  queryParams: SearchParams
  onValueToggle(value: FilterValue): void
  onClose?(): void
}

/** Closes the open filter. Undefined while no filter is open. */
let hideFilter: (() => void) | undefined
/** The component that hears of changes in the open filter. It belongs to the product list behind the filter. */
let filterOwner: FilterOverlay | undefined

export const isFilterOpen = () => hideFilter !== undefined

/**
 * Opens the filter over the product list, on phones. When the shopper ticks a value, a new list with its own
 * `FilterOverlay` replaces the old one. The filter stays open, and then works for the new list.
 */
export class FilterOverlay extends Component<FilterOverlayProps> {
  override componentDidMount() {
    filterOwner = this
    hideFilter ??= openModal(PhoneFilter, {
      outlivesScreen: true,
      onHidden() {
        const lastOwner = filterOwner
        hideFilter = filterOwner = undefined
        lastOwner?.props.onClose?.()
        // A new list of products has a new button for the filter.
        const buttons = [...document.querySelectorAll<HTMLElement>('.breadcrumbs .filter')]
        recoverFocus(buttons.find(button => button.offsetParent))
      },
    })
  }

  override componentWillUnmount() {
    // If a new list of products replaces the old list, the new `FilterOverlay` mounts in the same render. So
    // this code waits for the end of the render, and closes the filter only if there is no new list.
    queueMicrotask(() => {
      if (filterOwner !== this) return
      filterOwner = undefined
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
        queryParams: filterOwner?.props.queryParams,
        currentParams,
        paramsChanged: (value: FilterValue) => {
          productFilter().updateTick(value)
          filterOwner?.props.onValueToggle(value)
        },
        onClose: () => hideFilter?.(),
      }}
    />
  )
}

import { Component } from 'preact'
import type { SearchParams } from '../../client/records/search'
import { openModal } from '../../pieces/modal'
import { ElementHost } from '../../view/element-host'
import { type FilterValue, productFilter } from './product-filter-service'

interface FilterOverlayProps {
  /** The search whose products the page lists. */
  queryParams: SearchParams
  onToggle(value: FilterValue): void
  onClose?(): void
}

/** `hide` closes the open filter. `owner` is the `FilterOverlay` of the list below it. */
let hide: (() => void) | undefined
let owner: FilterOverlay | undefined

/** Whether the filter is open. A list that opens asks this, to go on with the same filter. */
export const isFilterOpen = () => hide !== undefined

/**
 * The filter of a phone, which covers the page. Each tick opens another list, with a
 * `FilterOverlay` of its own, while the filter stays open. From then on it belongs to that list.
 */
export class FilterOverlay extends Component<FilterOverlayProps> {
  override componentDidMount() {
    owner = this
    hide ??= openModal(Filter, {
      outlivesScreen: true,
      onHidden() {
        const last = owner
        hide = owner = undefined
        last?.props.onClose?.()
      },
    })
  }

  override componentWillUnmount() {
    // The next list is mounted within the same drawing, and then owns the filter.
    queueMicrotask(() => {
      if (owner !== this) return
      owner = undefined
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
        queryParams: owner?.props.queryParams,
        currentParams,
        paramsChanged: (value: FilterValue) => {
          productFilter().applyTick(value)
          owner?.props.onToggle(value)
        },
        onClose: () => hide?.(),
      }}
    />
  )
}

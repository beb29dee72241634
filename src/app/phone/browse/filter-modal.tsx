import type { SearchParams } from '../../../client/records/search'
import { openModal } from '../../../pieces/modal'
import { FilterScreen } from '../../../store-front/filter/filter-screen'
import { inBackground } from '../../../tools/in-background'
import { appRouter } from '../app-router'
import { currentStore } from '../current-store'
import { productsNavigation } from './products-navigation'

/** Opens a filter for the list of products on the screen. The filtered products open in a new list. */
export function openFilter() {
  const { queryParams = {} } = (appRouter().current?.params ?? {}) as {
    queryParams?: SearchParams
  }
  openModal(({ hide }) => (
    <FilterScreen
      merchantId={currentStore().merchant.id}
      queryParams={queryParams}
      onClose={hide}
      onSubmitParams={(query, change) => {
        hide()
        inBackground(productsNavigation().openProducts(change?.title || 'Filtered Results', query))
      }}
    />
  ))
}

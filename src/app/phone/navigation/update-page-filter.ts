import { pellmoraWidget } from '../../../bridge/pellmora-widget'
import type { SearchParams } from '../../../client/records/search'
import type { States } from '../../../view/states'
import type { PhoneStates } from '../phone-states'

/** Tells a filter that the page has of its own what the shopper is looking at. */
export function updatePageFilter(states: States<PhoneStates>) {
  // Async, so that nothing in the app stops where that filter fails.
  states.onStateChange(async ({ name, params }) => {
    if (!name.startsWith('core')) return
    const { queryParams = {} } = params as { queryParams?: SearchParams }
    pellmoraWidget.productsFilter?.changeParams(queryParams)
  })
}

import { pellmoraWidget } from '../../../bridge/pellmora-widget'
import type { SearchParams } from '../../../client/records/search'
import type { Router } from '../../../view/router'
import type { PhoneStates } from '../phone-states'

/**
 * From now on, passes each search in the app to the filter of the page around the app, if that page has one.
 */
export function passSearchesToMerchantFilter(states: Router<PhoneStates>) {
  // The function is async, so that an error in that page's filter doesn't stop the app.
  states.onStateChange(async ({ name, params }) => {
    if (!name.startsWith('core')) return
    const { queryParams = {} } = params as { queryParams?: SearchParams }
    pellmoraWidget.productsFilter?.changeParams(queryParams)
  })
}

import { pellmoraWidget } from '../../../bridge/pellmora-widget'
import type { SearchParams } from '../../../client/records/search'
import type { Router } from '../../../view/router'
import type { PhoneScreens } from '../app-router'

/**
 * From now on, passes each search in the app to the product filter that a merchant's script may have added to
 * the app's page.
 */
export function passSearchesToMerchantFilter(router: Router<PhoneScreens>) {
  // This function is async, so that an error in the merchant's filter doesn't stop the app.
  router.onStateChange(async ({ name, params }) => {
    if (!name.startsWith('core')) return
    const { queryParams = {} } = params as { queryParams?: SearchParams }
    pellmoraWidget.productsFilter?.changeParams(queryParams)
  })
}

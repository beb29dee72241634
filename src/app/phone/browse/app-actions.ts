import { pellmoraWidget } from '../../../bridge/pellmora-widget'
import { register } from '../../../bridge/remote-function'
import { BaseActionsService } from '../../../common/base-actions-service'
import { showMessage } from '../../../common/show-message'
import { addCoupon } from '../../../store-front/add-coupon'
import { openURL } from '../../../tools/open-url'
import { sameId } from '../../../tools/same-id'
import { service } from '../../../tools/service'
import { multiStoreApp } from '../many-stores/multi-store-app-service'
import { appNavigation, type PhoneStates } from '../phone-states'
import { currentStore } from '../store-in-app'
import { productsNavigation } from './products-navigation'

/**
 * Changes to the store of an action. Throws if that isn't possible: the action must not run in another
 * store, and neither must the steps after it.
 */
async function enterStoreOfAction(storeId: string) {
  if (sameId(storeId, currentStore().merchant.id)) return
  if (!(await multiStoreApp().changeMerchant(storeId)))
    throw new Error('The app is still in another store.')
}

/**
 * Performs the actions that the backend has given to banners, tiles and notifications, when the shopper taps
 * on one. An action can have several steps. The next step doesn't wait until a screen is shown, hence `void`.
 */
class AppActionsService extends BaseActionsService {
  constructor() {
    const shop = productsNavigation()
    super({
      openProduct: async ({ id, merchant_id }) => {
        if (merchant_id) await enterStoreOfAction(merchant_id)
        await shop.openProductPreview({ id })
      },
      changeMerchant: ({ merchant_id }) => enterStoreOfAction(merchant_id),
      openProductSearch: ({ text, title }) => void shop.openSearch(title, text),
      openBasicCategory: ({ basic_category }) => void shop.openBasicCategory(basic_category),
      openProductsQuery: ({ title, query_params }) => void shop.openSearch(title, query_params),
      openProducts: ({ title, query_params, section_text }) =>
        void shop.openProducts(title, query_params, section_text),
      openCategory: ({ container_id, title, query_params = {} }) => {
        const shelf = { containerId: container_id, title, queryParams: query_params }
        void appNavigation().go('core.container', shelf, { reload: true })
      },
      openEvent: async ({ event_id, merchant_id }) => {
        // The checkout can sell only tickets of the store that the app shows.
        if (multiStoreApp().getStoreIds().includes(merchant_id))
          await enterStoreOfAction(merchant_id)
        void appNavigation().go('singleEvent', { event_id })
      },
      goToState: ({ state }) => void appNavigation().go(state as keyof PhoneStates),
      // "_system" is the native shell's name for the phone's browser.
      openURL: ({ url }) => openURL(url, '_system'),
      useCoupon: addCoupon,
      showMessage,
    })
    // The custom elements on this page send their calls to the widget with this name.
    pellmoraWidget.__currentWidgetName = 'App'
    register('App_performAction', ({ action, params }) =>
      this.performAction(action, params as object, 'App'),
    )
  }
}

export const appActions = service(() => new AppActionsService())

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
 * Opens the store for which an action is meant. Throws if the store doesn't open: neither this action nor
 * those that follow may run in another store.
 */
async function enterStoreOfAction(storeId: string) {
  if (sameId(storeId, currentStore().merchant.id)) return
  if (!(await multiStoreApp().changeMerchant(storeId)))
    throw new Error('The app is still in another store.')
}

/**
 * Performs what a tap on a banner, a tile or a notification should do. The backend names the actions, often
 * several for one tap. The next action doesn't wait until a screen is shown, hence `void`.
 */
class AppActionsService extends BaseActionsService {
  constructor() {
    const navigation = productsNavigation()
    super({
      openProduct: async ({ id, merchant_id }) => {
        if (merchant_id) await enterStoreOfAction(merchant_id)
        await navigation.openProductPreview({ id })
      },
      changeMerchant: ({ merchant_id }) => enterStoreOfAction(merchant_id),
      openProductSearch: ({ text, title }) => void navigation.openSearch(title, text),
      openBasicCategory: ({ basic_category }) => void navigation.openBasicCategory(basic_category),
      openProductsQuery: ({ title, query_params }) =>
        void navigation.openSearch(title, query_params),
      openProducts: ({ title, query_params, section_text }) =>
        void navigation.openProducts(title, query_params, section_text),
      openCategory: ({ container_id, title, query_params = {} }) => {
        const params = { containerId: container_id, title, queryParams: query_params }
        void appNavigation().go('core.container', params, { reload: true })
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
    // Custom elements on the app's screens call `App_performAction`, because the app has this widget name.
    pellmoraWidget.__currentWidgetName = 'App'
    register('App_performAction', ({ action, params }) =>
      this.performAction(action, params as object, 'App'),
    )
  }
}

export const appActions = service(() => new AppActionsService())

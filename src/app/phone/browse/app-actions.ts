import { pellmoraWidget } from '../../../bridge/pellmora-widget'
import { register } from '../../../bridge/remote-function'
import { BaseActionsService } from '../../../common/base-actions-service'
import { showMessage } from '../../../common/show-message'
import { addCoupon } from '../../../store-front/add-coupon'
import { openURL } from '../../../tools/open-url'
import { sameId } from '../../../tools/same-id'
import { service } from '../../../tools/service'
import { multiStoreApp } from '../many-stores/multi-store-app-service'
import { type PhoneStates, phoneStates } from '../phone-states'
import { currentStore } from '../store-in-app'
import { productsNavigation } from './products-navigation'

/** What is planned for a store happens in no other one. */
async function enter(storeId: string) {
  if (sameId(storeId, currentStore().merchant.id)) return
  if (!(await multiStoreApp().changeMerchant(storeId))) throw new Error('She is at another store.')
}

/**
 * Where the backend's words lead in the app: from a shelf, a banner, a push or a notification. Nothing
 * waits for the screen that comes.
 */
class AppActionsService extends BaseActionsService {
  constructor() {
    const shop = productsNavigation()
    super({
      openProduct: async ({ id, merchant_id }) => {
        if (merchant_id) await enter(merchant_id)
        await shop.openProductPreview({ id })
      },
      changeMerchant: ({ merchant_id }) => enter(merchant_id),
      openProductSearch: ({ text, title }) => void shop.openSearch(title, text),
      openBasicCategory: ({ basic_category }) => void shop.openBasicCategory(basic_category),
      openProductsQuery: ({ title, query_params }) => void shop.openSearch(title, query_params),
      openProducts: ({ title, query_params, section_text }) =>
        void shop.openProducts(title, query_params, section_text),
      openCategory: ({ container_id, title, query_params = {} }) => {
        const shelf = { containerId: container_id, title, queryParams: query_params }
        void phoneStates().go('core.container', shelf, { reload: true })
      },
      openEvent: async ({ event_id, merchant_id }) => {
        // Its tickets are paid to the store that the app is about.
        if (multiStoreApp().getStoreIds().includes(merchant_id)) await enter(merchant_id)
        void phoneStates().go('singleEvent', { event_id })
      },
      goToState: ({ state }) => void phoneStates().go(state as keyof PhoneStates),
      // The phone's own browser, as its shell calls it.
      openURL: ({ url }) => openURL(url, '_system'),
      useCoupon: addCoupon,
      showMessage,
    })
    // To whom the elements of this page turn.
    pellmoraWidget.__currentWidgetName = 'App'
    register('App_performAction', ({ action, params }) =>
      this.performAction(action, params as object, 'App'),
    )
  }
}

export const appActions = service(() => new AppActionsService())

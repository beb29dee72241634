import { pellmoraWidget } from '../../../bridge/pellmora-widget'
import { register } from '../../../bridge/remote-function'
import { BaseActionsService } from '../../../common/base-actions-service'
import { showMessage } from '../../../common/show-message'
import { addCoupon } from '../../../store-front/add-coupon'
import { lazyService } from '../../../tools/lazy-service'
import { openURL } from '../../../tools/open-url'
import { sameId } from '../../../tools/same-id'
import { appRouter, type PhoneScreens } from '../app-router'
import { currentStore } from '../current-store'
import { multiStoreApp } from '../many-stores/multi-store-app-service'
import { productsNavigation } from './products-navigation'

/**
 * Opens another store in the app. Throws if the store doesn't open, so that no further action of the same tap
 * runs in the wrong store.
 */
async function switchToStore(storeId: string) {
  if (sameId(storeId, currentStore().merchant.id)) return
  if (!(await multiStoreApp().changeMerchant(storeId)))
    throw new Error('The app is still in another store.')
}

/**
 * Performs the actions that the backend attaches to banners, tiles and notifications, like "openProduct". A
 * tap can have several actions, which run one after another.
 */
class AppActionsService extends BaseActionsService {
  constructor() {
    const navigation = productsNavigation()
    super({
      openProduct: async ({ id, merchant_id }) => {
        if (merchant_id) await switchToStore(merchant_id)
        await navigation.openProductPreview({ id })
      },
      changeMerchant: ({ merchant_id }) => switchToStore(merchant_id),
      // With `void`, further actions of the same tap don't wait until this screen is shown.
      openProductSearch: ({ text, title }) => void navigation.openSearch(title, text),
      openBasicCategory: ({ basic_category }) => void navigation.openBasicCategory(basic_category),
      openProductsQuery: ({ title, query_params }) =>
        void navigation.openSearch(title, query_params),
      openProducts: ({ title, query_params, section_text }) =>
        void navigation.openProducts(title, query_params, section_text),
      openCategory: ({ container_id, title, query_params = {} }) => {
        const params = { containerId: container_id, title, queryParams: query_params }
        void appRouter().go('core.container', params, { reload: true })
      },
      openEvent: async ({ event_id, merchant_id }) => {
        // The app sells only tickets of the store that it shows, so it first opens the event's store. If the
        // app doesn't have that store, the event opens in the current store.
        if (multiStoreApp().getStoreIds().includes(merchant_id)) await switchToStore(merchant_id)
        void appRouter().go('singleEvent', { event_id })
      },
      goToState: ({ state }) => void appRouter().go(state as keyof PhoneScreens),
      // "_system" is the native shell's name for the phone's browser.
      openURL: ({ url }) => openURL(url, '_system'),
      useCoupon: addCoupon,
      showMessage,
    })
    // Custom elements put this name before their calls: `App_performAction`.
    pellmoraWidget.__currentWidgetName = 'App'
    register('App_performAction', ({ action, params }) =>
      this.performAction(action, params as object, 'App'),
    )
  }
}

export const appActions = lazyService(() => new AppActionsService())

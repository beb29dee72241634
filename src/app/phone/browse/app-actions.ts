import type { ActionParams, ActionsOf } from '../../../bridge/action-table'
import { pellmoraWidget } from '../../../bridge/pellmora-widget'
import { register } from '../../../bridge/remote-function'
import { BaseActionsService } from '../../../common/base-actions-service'
import { showMessage } from '../../../common/show-message'
import { addCoupon } from '../../../store-front/add-coupon'
import { inBackground } from '../../../tools/in-background'
import { lazyService } from '../../../tools/lazy-service'
import { openURL } from '../../../tools/open-url'
import { sameId } from '../../../tools/same-id'
import { appRouter, type PhoneScreens } from '../app-router'
import { currentStore } from '../current-store'
import { multiStoreApp } from '../many-stores/multi-store-app-service'
import { productsNavigation } from './products-navigation'

type AppActions = ActionsOf<'tappedPage' | 'shop' | 'merchantsPage'>

/**
 * Opens another store in the app. One tap can have several actions. If the store doesn't open, this throws, so that
 * the next ones don't run in the wrong store.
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
export class AppActionsService extends BaseActionsService implements AppActions {
  constructor() {
    super()
    // Custom elements use this name to call this page: `App_performAction`.
    pellmoraWidget.__currentWidgetName = 'App'
    register('App_performAction', ({ action, params }) =>
      this.performAction(action, params as object, 'App'),
    )
  }

  async openProduct({ id, merchant_id }: ActionParams['openProduct']) {
    if (merchant_id) await switchToStore(merchant_id)
    await productsNavigation().openProductPreview({ id })
  }

  changeMerchant({ merchant_id }: ActionParams['changeMerchant']) {
    return switchToStore(merchant_id)
  }

  // These screens open in the background: further actions of the same tap don't wait for them.

  openProductSearch({ text, title }: ActionParams['openProductSearch']) {
    inBackground(productsNavigation().openSearch(title, text))
  }

  openBasicCategory({ basic_category }: ActionParams['openBasicCategory']) {
    inBackground(productsNavigation().openBasicCategory(basic_category))
  }

  openProductsQuery({ title, query_params }: ActionParams['openProductsQuery']) {
    inBackground(productsNavigation().openSearch(title, query_params))
  }

  openProducts({ title, query_params, section_text }: ActionParams['openProducts']) {
    inBackground(productsNavigation().openProducts(title, query_params, section_text))
  }

  openCategory({ container_id, title, query_params = {} }: ActionParams['openCategory']) {
    const params = { containerId: container_id, title, queryParams: query_params }
    inBackground(appRouter().go('core.container', params, { reload: true }))
  }

  async openEvent({ event_id, merchant_id }: ActionParams['openEvent']) {
    // The app sells only tickets of the store that it shows, so it first opens the event's store. If the
    // app doesn't have that store, the event opens in the current store.
    if (multiStoreApp().getStoreIds().includes(merchant_id)) await switchToStore(merchant_id)
    inBackground(appRouter().go('singleEvent', { event_id }))
  }

  goToState({ state }: ActionParams['goToState']) {
    inBackground(appRouter().go(state as keyof PhoneScreens))
  }

  openURL({ url }: ActionParams['openURL']) {
    // "_system" is the native shell's name for the phone's browser.
    openURL(url, '_system')
  }

  useCoupon(params: ActionParams['useCoupon']) {
    addCoupon(params)
  }

  showMessage(params: ActionParams['showMessage']) {
    showMessage(params)
  }
}

export const appActions = lazyService(() => new AppActionsService())

import { messages } from '../../../common/message-service'
import { storage } from '../../../common/storage-service'
import { merchantsService } from '../../../models/merchants-service'
import { withSpinner } from '../../../shopper/with-spinner'
import { inBackground } from '../../../tools/in-background'
import { LatestOnly } from '../../../tools/latest-only'
import { lazyService } from '../../../tools/lazy-service'
import { appRouter } from '../app-router'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { offlineService } from '../device/offline-service'
import { orderFlow } from '../order-flow'
import { openStore } from '../start/open-store'

/** The storage key for the id of the store that the shopper chose last. */
const CHOSEN_STORE_KEY = 'current_merchant'

/** Changes between the stores of an app that has several. */
class MultiStoreAppService {
  private readonly latestStoreChange = new LatestOnly()

  isMultiStoreApp(): boolean {
    return this.getStoreIds().length > 0
  }

  /** The stores of the app, or an empty list if it has only one. */
  getStoreIds(): readonly string[] {
    return appConfig().getParam('storeIds') ?? []
  }

  /** At the app's start: opens the shopper's last store, or lets them choose a store. */
  async initMultiStore() {
    const id = await storage()
      .fetch(CHOSEN_STORE_KEY)
      .catch(() => undefined)
    if (id && this.changeStoreId(id)) return openStore(id)
    await appRouter().restartAt('multistore.main')
    offlineService().markStarted()
  }

  /**
   * Applies the colours and settings of a store, before the store opens. Returns false if the app doesn't
   * have this store.
   */
  changeStoreId(id: string): boolean {
    return appConfig().switchMerchant(id) !== undefined
  }

  /**
   * Opens another store in the app, and tells the shopper if products stay in the cart of the old store.
   * Resolves with whether the store has opened.
   */
  async changeMerchant(id: string): Promise<boolean> {
    const { merchant } = currentStore()
    const leavesCart = merchant.id !== id && !orderFlow().sdkCart.isCartEmpty()
    if (!(await this.openOtherStore(id))) return false
    if (leavesCart) messages().success(`Your cart at ${merchant.name} waits for you there.`)
    return true
  }

  /**
   * Opens another store in the app, without a message about the old store's cart. Resolves with false if the
   * store doesn't load, or if the shopper has meanwhile chosen yet another store.
   */
  async openOtherStore(id: string): Promise<boolean> {
    const isLatest = this.latestStoreChange.start()
    try {
      // A change of the store would stop the old store's cart from loading, so that cart loads first.
      await withSpinner(() =>
        Promise.all([merchantsService().getMerchant(id), orderFlow().pendingCartLoad]),
      )
    } catch (failure) {
      if (isLatest()) messages().failure(failure)
      return false
    }
    if (!isLatest() || !this.changeStoreId(id)) return false
    inBackground(storage().store(CHOSEN_STORE_KEY, id))
    await openStore(id)
    return isLatest()
  }
}

export const multiStoreApp = lazyService(() => new MultiStoreAppService())

import { messages } from '../../../common/message-service'
import { storage } from '../../../common/storage-service'
import { merchants } from '../../../models/merchants-service'
import { withSpinner } from '../../../shopper/with-spinner'
import { inBackground } from '../../../tools/in-background'
import { latestOnly } from '../../../tools/latest-only'
import { service } from '../../../tools/service'
import { appConfig } from '../config/app-config-service'
import { offline } from '../device/offline-service'
import { orderShell } from '../order-shell'
import { phoneStates } from '../phone-states'
import { openStore } from '../start/open-store'
import { currentStore } from '../store-in-app'

const CHOSEN = 'current_merchant'

/** An app of several stores: in which of them its shopper is, and how she comes to another. */
class MultiStoreAppService {
  private readonly changes = latestOnly()

  isMultiStoreApp(): boolean {
    return this.getStoreIds().length > 0
  }

  getStoreIds(): readonly string[] {
    return appConfig().getParam('storeIds') ?? []
  }

  /** At the app's start: she is where she was last, or chooses. */
  async initMultiStore() {
    const id = await storage()
      .fetch(CHOSEN)
      .catch(() => undefined)
    if (id && this.changeStoreId(id)) return openStore(id)
    await phoneStates().restartAt('multistore.main')
    offline().markStarted()
  }

  /** Has the app look and speak as in this store. Answers whether it is one of the app's. */
  changeStoreId(id: string): boolean {
    return appConfig().switchMerchant(id) !== undefined
  }

  /** Where she chooses another store. */
  async changeMerchant(id: string): Promise<boolean> {
    const { merchant } = currentStore()
    const leavesCart = merchant.id !== id && !orderShell().sdkCart.isCartEmpty()
    if (!(await this.enterStore(id))) return false
    if (leavesCart) messages().success(`Your cart at ${merchant.name} waits for you there.`)
    return true
  }

  /**
   * Makes everything in the app this store's, and answers whether she is there then: whoever taps on
   * two stores means the second one, and a store that does not come leaves her where she is.
   */
  async enterStore(id: string): Promise<boolean> {
    const isLatest = this.changes()
    try {
      // What she has put into a cart that is still coming goes into that one.
      await withSpinner(() => Promise.all([merchants().getMerchant(id), orderShell().storedCart]))
    } catch (failure) {
      if (isLatest()) messages().error(failure)
      return false
    }
    if (!isLatest() || !this.changeStoreId(id)) return false
    inBackground(storage().store(CHOSEN, id))
    await openStore(id)
    return isLatest()
  }
}

export const multiStoreApp = service(() => new MultiStoreAppService())

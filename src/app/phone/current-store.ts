import { dataOrThrow } from '../../client/data-or-throw'
import { orvix } from '../../client/orvix'
import type { ContainerRecord } from '../../client/records/container'
import type { MerchantRecord } from '../../client/records/merchant'
import { merchantsService } from '../../models/merchants-service'
import { LatestOnly } from '../../tools/latest-only'
import { lazyService } from '../../tools/lazy-service'

/** The content of the store's home screen, which loads separately from the store's record. */
type HomeContent =
  | { status: 'loading' }
  /** The container has the rows of products and banners that the store has arranged, if there are any. */
  | { status: 'loaded'; container?: ContainerRecord }
  | { status: 'failed'; failure: unknown }

type Listener = (store: MerchantRecord) => void

/** The store that the app shows at the moment. */
class ShownStore {
  /** The store's record. Has only the id until the record is loaded. */
  merchant: MerchantRecord = { id: '' }
  homeContent: HomeContent = { status: 'loading' }
  private readonly listeners = new Set<Listener>()
  private readonly latestStoreChange = new LatestOnly()

  /**
   * Shows another store in the app, and resolves with the store's record. Calls the listeners twice: at once,
   * with only the store's id, and again when the record has loaded.
   */
  async changeTo(id: string): Promise<MerchantRecord> {
    const isLatest = this.latestStoreChange.start()
    this.merchant = { id }
    this.homeContent = { status: 'loading' }
    this.notifyListeners()
    void this.loadHome(id, isLatest)
    const merchant = await merchantsService().getMerchant(id)
    // Meanwhile the shopper may have chosen yet another store.
    if (isLatest()) {
      this.merchant = merchant
      this.notifyListeners()
    }
    return merchant
  }

  /** Loads the same store again, after a failure. */
  reload() {
    return this.changeTo(this.merchant.id)
  }

  /** Returns a function that removes the listener. */
  onChange(listener: Listener): () => void {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  private async loadHome(id: string, isLatest: () => boolean) {
    let home: HomeContent
    try {
      const container = await dataOrThrow(orvix().merchants.getAppContainer(id))
      home = { status: 'loaded', container }
    } catch (failure) {
      home = { status: 'failed', failure }
    }
    if (isLatest()) this.homeContent = home
  }

  private notifyListeners() {
    for (const listener of this.listeners) listener(this.merchant)
  }
}

export const currentStore = lazyService(() => new ShownStore())

/*
 * Gets a store's details from the backend by the store's id, and keeps the promise instead of the
 * record, so that calls made during a load share one request.
 */
import { dataOrThrow } from '../client/data-or-throw'
import { orvix } from '../client/orvix'
import type { MerchantRecord } from '../client/records/merchant'
import { lazyService } from '../tools/lazy-service'

/** Loads the details of each store only once. */
class MerchantsService {
  private readonly stores = new Map<string, Promise<MerchantRecord>>()

  getMerchant(id?: string): Promise<MerchantRecord> {
    if (!id) return Promise.reject(new Error('Merchant ID is blank!'))
    const known = this.stores.get(id)
    if (known) return known
    const store = this.load(id)
    this.stores.set(id, store)
    // After a failure the next call loads the store again.
    store.catch(() => this.stores.delete(id))
    // This is the original promise, so a failure still reaches the caller although the `catch`
    // above handles its own branch.
    return store
  }

  private async load(id: string): Promise<MerchantRecord> {
    const answer = await dataOrThrow(orvix().merchants.getDetails(id))
    // An answer without a store counts as a failure, so it isn't kept either.
    if (!answer?.merchant) throw new Error('The store could not be found.')
    return answer.merchant
  }
}

export const merchantsService = lazyService(() => new MerchantsService())

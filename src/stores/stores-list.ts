import { succeeded } from '../client/api-result'
import { failureText } from '../client/failure-text'
import { orvix } from '../client/orvix'
import type { MerchantRecord } from '../client/records/merchant'
import { type ProductRecord, productOf } from '../client/records/product'
import type { OfferType, SearchParams } from '../client/records/search'
import type { FailedRequest, Pending } from '../client/send-request'
import { positionOfStore } from '../outside/maps/position-of-store'
import { asList } from '../tools/as-list'
import { isBlank } from '../tools/is-blank'
import { sameId } from '../tools/same-id'

/** A store's record, with fields that lists and maps need. */
export interface ListedStore extends MerchantRecord {
  /** The key of the store's pin and card. It changes with the store's products, so that both are drawn anew. */
  track_by_value: string
  /** The store's position, as a record. Empty if the position isn't known. */
  positionLatLng: { lat?: number; lng?: number }
  /** The store's latitude and longitude, as a list. Empty if the position isn't known. */
  position: number[]
  /** The store's address and name in lower case, for searches. */
  text_search_field: string
  /** Those of the searched products that the store sells online. Undefined without a search for products. */
  available_products?: ProductRecord[]
}

type Point = { lat: number; lng: number }

/** The fields of a store's record that the backend sends for a list. */
const STORE_FIELDS = [
  'name',
  'address',
  'email',
  'phone_number',
  'business_hours',
  'delivery_hours',
  'merchant_type',
  'pick_up',
  'delivery',
  'shipping',
]

const FAILURE = "Failed fetching merchant's list"

/**
 * Loads the stores of one list. Each list on a page needs an object of its own: a new request cancels the
 * pending one, which then resolves with undefined.
 */
export class StoresListService {
  private pendingRequest?: Pending<unknown>

  /** Loads all shops, bars and restaurants that have the searched products. Some sell nothing online. */
  async getByProductsSupply(
    query: Parameters<ReturnType<typeof orvix>['merchants']['supplyingProducts']>[0],
    limit = 40,
  ): Promise<ListedStore[] | undefined> {
    if (isBlank(query)) throw new Error('queryParams must be provided.')
    const answer = await this.request(() =>
      orvix().merchants.supplyingProducts(query, STORE_FIELDS, limit),
    )
    // `entity` is the store's record. It is missing if the store has been deleted.
    const existing = asList(answer?.data).filter(({ entity }) => entity)
    const stores = existing.map(({ entity, products }) =>
      toListedStore(
        entity,
        // Only products with `integrated` are sold online.
        asList(products).filter(product => product.integrated),
      ),
    )
    return answer && stores.filter(isFirstWithId)
  }

  /** Loads only those stores near a place that sell matching products online. */
  async getByLocation({ lat, lng }: Point, radius: number, params: SearchParams) {
    const answer = await this.request(() =>
      orvix()
        .products.search(lat, lng, { ...params, radius })
        .on(),
    )
    if (!answer) return undefined
    const products = succeeded(answer) ? answer.data?.products : undefined
    if (!products) throw new Error(FAILURE)
    const stores = new Map<string, { record: MerchantRecord; products: ProductRecord[] }>()
    for (const product of products.map(productOf))
      for (const entry of (product.merchants ?? []) as unknown as MerchantRecord[]) {
        const store = stores.get(entry.id) ?? { record: entry, products: [] }
        store.products.push(product)
        stores.set(entry.id, store)
      }
    return [...stores.values()].map(({ record, products }) => toListedStore(record, products))
  }

  /** Loads the stores with these ids. With an offer type and a place, only those that serve the place. */
  async getByIds(ids: string[], offerType?: OfferType, near?: Point) {
    const answer = await this.request(() =>
      orvix().merchants.getMultipleDetails(ids, offerType, near),
    )
    if (!answer) return undefined
    if (succeeded(answer)) return (answer.data ?? []).map(store => toListedStore(store))
    console.error(FAILURE, answer.description)
    throw answer.description
  }

  private async request<Answer>(send: () => Pending<Answer>): Promise<Answer | undefined> {
    this.pendingRequest?.abort?.()
    const pending = send()
    this.pendingRequest = pending
    try {
      const answer = await pending
      return this.pendingRequest === pending ? answer : undefined
    } catch (failure) {
      if (this.pendingRequest !== pending || (failure as FailedRequest)?.statusText === 'abort')
        return undefined
      console.error(FAILURE, failureText(failure))
      throw failure
    }
  }
}

/** Adds the fields for lists and maps to a store's record. */
export function toListedStore(store: MerchantRecord, products?: ProductRecord[]): ListedStore {
  const { street_address, city, state, zipcode, country_code } = store.address ?? {}
  const position = positionOfStore(store)
  const address = [street_address, city, state, zipcode, country_code].filter(Boolean).join(' ')
  return {
    ...store,
    track_by_value: [store.id, ...(products ?? []).map(({ id }) => id)].join(''),
    positionLatLng: position ?? {},
    position: position ? [position.lat, position.lng] : [],
    text_search_field: `${address}${store.name ?? ''}`.toLowerCase(),
    ...(products && { available_products: products }),
  }
}

function isFirstWithId(store: ListedStore, index: number, stores: readonly ListedStore[]) {
  return stores.findIndex(({ id }) => sameId(id, store.id)) === index
}

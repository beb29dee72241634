import { succeeded } from '../client/api-result'
import { failureText } from '../client/failure-text'
import { orvix } from '../client/orvix'
import type { MerchantRecord } from '../client/records/merchant'
import { type ProductRecord, productOf } from '../client/records/product'
import type { OfferType, SearchParams } from '../client/records/search'
import type { FailedRequest, Pending } from '../client/send-request'
import { placeOfStore } from '../outside/maps/place-of-store'
import { asList } from '../tools/as-list'
import { isBlank } from '../tools/is-blank'
import { sameId } from '../tools/same-id'

/** A store as lists and maps show it. */
export interface ListedStore extends MerchantRecord {
  /** Of its row: a store whose products change is drawn anew. */
  track_by_value: string
  /** Nothing, where the store has no place on the map. */
  positionLatLng: { lat?: number; lng?: number }
  position: number[]
  /** In lower case, with its address. */
  text_search_field: string
  /** What of the wanted products it has. */
  available_products?: ProductRecord[]
}

type Point = { lat: number; lng: number }

const FIELDS = [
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
 * The stores of one list. Whoever shows a list has one of these: a new question takes the place of
 * the one before, which then answers nothing.
 */
export class StoresListService {
  private pending?: Pending<unknown>

  /** Stores that supply what is asked for. */
  async getByProductsSupply(
    query: Parameters<ReturnType<typeof orvix>['merchants']['supplyingProducts']>[0],
    limit = 40,
  ): Promise<ListedStore[] | undefined> {
    if (isBlank(query)) throw new Error('queryParams must be provided.')
    const answer = await this.ask(() => orvix().merchants.supplyingProducts(query, FIELDS, limit))
    // A store that is gone may still supply something.
    const there = asList(answer?.data).filter(({ entity }) => entity)
    const stores = there.map(({ entity, products }) =>
      listed(
        entity,
        asList(products).filter(product => product.integrated),
      ),
    )
    return answer && stores.filter(isFirst)
  }

  /** Stores around a place that have products like these. */
  async getByLocation({ lat, lng }: Point, radius: number, params: SearchParams) {
    const answer = await this.ask(() =>
      orvix()
        .products.search(lat, lng, { ...params, radius })
        .on(),
    )
    if (!answer) return undefined
    const products = succeeded(answer) ? answer.data?.products : undefined
    if (!products) throw new Error(FAILURE)
    const stores = new Map<string, { record: MerchantRecord; has: ProductRecord[] }>()
    for (const product of products.map(productOf))
      for (const entry of (product.merchants ?? []) as unknown as MerchantRecord[]) {
        const known = stores.get(entry.id) ?? { record: entry, has: [] }
        known.has.push(product)
        stores.set(entry.id, known)
      }
    return [...stores.values()].map(({ record, has }) => listed(record, has))
  }

  async getByIds(ids: string[], offerType?: OfferType, near?: Point) {
    const answer = await this.ask(() => orvix().merchants.getMultipleDetails(ids, offerType, near))
    if (!answer) return undefined
    if (succeeded(answer)) return (answer.data ?? []).map(store => listed(store))
    console.error(FAILURE, answer.description)
    throw answer.description
  }

  /** Nothing, when another question came in between. */
  private async ask<Answer>(send: () => Pending<Answer>): Promise<Answer | undefined> {
    this.pending?.abort?.()
    const pending = send()
    this.pending = pending
    try {
      const answer = await pending
      return this.pending === pending ? answer : undefined
    } catch (failure) {
      if (this.pending !== pending || (failure as FailedRequest)?.statusText === 'abort')
        return undefined
      console.error(FAILURE, failureText(failure))
      throw failure
    }
  }
}

export function listed(store: MerchantRecord, products?: ProductRecord[]): ListedStore {
  const { street_address, city, state, zipcode, country_code } = store.address ?? {}
  const place = placeOfStore(store)
  const address = [street_address, city, state, zipcode, country_code].filter(Boolean).join(' ')
  return {
    ...store,
    track_by_value: [store.id, ...(products ?? []).map(({ id }) => id)].join(''),
    positionLatLng: place ?? {},
    position: place ? [place.lat, place.lng] : [],
    text_search_field: `${address}${store.name ?? ''}`.toLowerCase(),
    ...(products && { available_products: products }),
  }
}

function isFirst(store: ListedStore, place: number, stores: readonly ListedStore[]) {
  return stores.findIndex(({ id }) => sameId(id, store.id)) === place
}

import { call } from '../bridge/remote-function'
import type { ApiResult } from '../client/api-result'
import { dataOrThrow } from '../client/data-or-throw'
import type { ProductRecord } from '../client/records/product'
import { announceChange } from '../tools/changes'
import { customerStore } from './customer-store'

type Product = Pick<ProductRecord, 'id' | 'customer_favorite' | 'merchants'>

/** Hearts as this window's shopper has turned them: the lists that she comes back to are older. */
const turned = new Map<string, boolean>()
const shopperId = () => customerStore().getCustomer()?.id
const keyOf = ({ id }: Product) => `${shopperId()} ${id}`

/** For whom a product's record came. Its copies share the list of its stores, by which they are known. */
const cameFor = new WeakMap<object, string>()

/** Each heart asks when it is drawn, so the page knows its shopper by the time that she taps one. */
export function isFavorite(product: Product): boolean {
  return (
    turned.get(keyOf(product)) ??
    ((isForShopper(product) && Boolean(product.customer_favorite)) || isOneOfHers(product))
  )
}

/** Lists outlast whoever signs out, and the next shopper has hearts of her own. */
function isForShopper({ merchants }: Product): boolean {
  const id = shopperId()
  if (!merchants) return true
  if (id && !cameFor.has(merchants)) cameFor.set(merchants, id)
  return (cameFor.get(merchants) ?? id) === id
}

/** Her favourites at each store, for lists that came before she did. */
let hers: { id?: string; byStore: Map<string, StoreFavorites> } = { byStore: new Map() }

function isOneOfHers({ id, merchants }: Product): boolean {
  const store = merchants?.[0]?.merchant_id
  const shopper = shopperId()
  if (!store || !shopper || !customerStore().hasChanged) return false
  if (hers.id !== shopper) hers = { id: shopper, byStore: new Map() }
  const { byStore } = hers
  if (!byStore.has(store)) byStore.set(store, new StoreFavorites(store))
  return byStore.get(store)!.has(id)
}

class StoreFavorites {
  private ids?: Set<string>
  private isAsked = false
  /** In ms, after an answer that got lost. */
  private pause = 10_000

  constructor(private readonly store: string) {}

  has(id: string): boolean {
    if (!this.isAsked) void this.ask()
    return this.ids?.has(id) ?? false
  }

  private async ask() {
    this.isAsked = true
    // By the page's one client: merchants' own pages have elements with hearts, and no other.
    const url = `users/customer/merchant/${encodeURIComponent(this.store)}/favorite_products.json`
    const answer = call('SDK_doJSON', { method: 'GET', url, data: {} })
    try {
      const data = await dataOrThrow(answer as Promise<ApiResult<{ products?: ProductRecord[] }>>)
      this.ids = new Set(data?.products?.map(({ id }) => id))
    } catch {
      // Hearts that are still drawn then ask again.
      setTimeout(() => {
        this.isAsked = false
        announceChange()
      }, this.pause)
      this.pause *= 2
    }
  }
}

export function setFavorite(product: Product, isFavorite: boolean) {
  product.customer_favorite = isFavorite
  turned.set(keyOf(product), isFavorite)
}

import { call } from '../bridge/remote-function'
import type { ApiResult } from '../client/api-result'
import { dataOrThrow } from '../client/data-or-throw'
import type { ProductRecord } from '../client/records/product'
import { announceChange } from '../tools/changes'
import { customerStore } from './customer-store'

type Product = Pick<ProductRecord, 'id' | 'customer_favorite' | 'merchants'>

/**
 * The favourites that were changed in this window, by shopper and product. They count more than the products'
 * own records, which may have been loaded before the change.
 */
const changedFavorites = new Map<string, boolean>()
const shopperId = () => customerStore().getCustomer()?.id
const keyOf = ({ id }: Product) => `${shopperId()} ${id}`

/**
 * The shopper for whom a product was loaded. The key is the product's list of stores, which all copies of
 * the product's record share.
 */
const shopperIdsAtLoad = new WeakMap<object, string>()

/**
 * Whether the product is a favourite of the signed-in shopper. Drawing a heart calls this, which also makes
 * the page ask for its shopper, before anybody taps the heart.
 */
export function isFavorite(product: Product): boolean {
  return (
    changedFavorites.get(keyOf(product)) ??
    ((isLoadedForShopper(product) && Boolean(product.customer_favorite)) ||
      isFavoriteInAccount(product))
  )
}

/**
 * Whether the product was loaded for the current shopper. Lists of products stay on the page when a shopper
 * signs out, but the favourites in them aren't the next shopper's.
 */
function isLoadedForShopper({ merchants }: Product): boolean {
  const id = shopperId()
  if (!merchants) return true
  if (id && !shopperIdsAtLoad.has(merchants)) shopperIdsAtLoad.set(merchants, id)
  return (shopperIdsAtLoad.get(merchants) ?? id) === id
}

/** The shopper's favourites at each store, for lists of products that were loaded before the sign-in. */
let accountFavorites: { id?: string; byStore: Map<string, StoreFavorites> } = { byStore: new Map() }

function isFavoriteInAccount({ id, merchants }: Product): boolean {
  const store = merchants?.[0]?.merchant_id
  const shopper = shopperId()
  if (!store || !shopper || !customerStore().hasSignedInOrOut) return false
  if (accountFavorites.id !== shopper) accountFavorites = { id: shopper, byStore: new Map() }
  const { byStore } = accountFavorites
  if (!byStore.has(store)) byStore.set(store, new StoreFavorites(store))
  return byStore.get(store)!.has(id)
}

class StoreFavorites {
  private ids?: Set<string>
  private isRequested = false
  /** In ms: after a failure, the favourites are requested again only after this pause. */
  private pause = 10_000

  constructor(private readonly store: string) {}

  has(id: string): boolean {
    if (!this.isRequested) void this.load()
    return this.ids?.has(id) ?? false
  }

  private async load() {
    this.isRequested = true
    // The SDK frame sends this request, because merchants' own pages have elements with hearts, but no
    // backend client.
    const url = `users/customer/merchant/${encodeURIComponent(this.store)}/favorite_products.json`
    const answer = call('SDK_doJSON', { method: 'GET', url, data: {} })
    try {
      const data = await dataOrThrow(answer as Promise<ApiResult<{ products?: ProductRecord[] }>>)
      this.ids = new Set(data?.products?.map(({ id }) => id))
    } catch {
      // The next drawing of a heart then loads the favourites again.
      setTimeout(() => {
        this.isRequested = false
        announceChange()
      }, this.pause)
      this.pause *= 2
    }
  }
}

export function rememberFavorite(product: Product, isFavorite: boolean) {
  product.customer_favorite = isFavorite
  changedFavorites.set(keyOf(product), isFavorite)
}

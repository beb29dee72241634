import { call } from '../bridge/remote-function'
import type { ApiResult } from '../client/api-result'
import { dataOrThrow } from '../client/data-or-throw'
import type { ProductRecord } from '../client/records/product'
import { announceChange } from '../tools/changes'
import { customerStore } from './customer-store'

type Product = Pick<ProductRecord, 'id' | 'customer_favorite' | 'merchants'>

/**
 * The favourites that were changed in this window, by shopper and product. They count more than the products'
 * records, which may have been loaded before the change.
 */
const changedFavorites = new Map<string, boolean>()
const shopperId = () => customerStore().getCustomer()?.id
const keyOf = ({ id }: Product) => `${shopperId()} ${id}`

/**
 * For each loaded product, the id of the shopper who was signed in. The key is the array `merchants` of the
 * product's record: copies of the record share this same array.
 */
const shopperIdsByProduct = new WeakMap<object, string>()

/**
 * Whether the product is a favourite of the signed-in shopper. The first call also makes the page load who is
 * signed in: so that is known before anybody taps a heart.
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
 * signs out, but the favourites in them aren't the next shopper's. The first call for a product remembers the
 * current shopper as the one for whom the product was loaded.
 */
function isLoadedForShopper({ merchants }: Product): boolean {
  const id = shopperId()
  if (!merchants) return true
  if (id && !shopperIdsByProduct.has(merchants)) shopperIdsByProduct.set(merchants, id)
  return (shopperIdsByProduct.get(merchants) ?? id) === id
}

/**
 * The favourites in the shopper's account, by store: for lists of products that were loaded before the sign-in.
 */
let accountFavorites: { id?: string; byStore: Map<string, FavoritesAtStore> } = {
  byStore: new Map(),
}

function isFavoriteInAccount({ id, merchants }: Product): boolean {
  const storeId = merchants?.[0]?.merchant_id
  const currentId = shopperId()
  if (!storeId || !currentId || !customerStore().hasShopperChanged) return false
  if (accountFavorites.id !== currentId) accountFavorites = { id: currentId, byStore: new Map() }
  const { byStore } = accountFavorites
  if (!byStore.has(storeId)) byStore.set(storeId, new FavoritesAtStore(storeId))
  return byStore.get(storeId)!.has(id)
}

/** The shopper's favourites at one store. They load when one of them is first asked for. */
class FavoritesAtStore {
  private ids?: Set<string>
  private isRequested = false
  /** In ms: after a failure, the favourites are requested again only after this pause. */
  private retryPauseMs = 10_000

  constructor(private readonly storeId: string) {}

  has(id: string): boolean {
    if (!this.isRequested) void this.load()
    return this.ids?.has(id) ?? false
  }

  private async load() {
    this.isRequested = true
    // Merchants' own pages have elements with hearts, but no backend client. So the SDK frame, our hidden frame
    // on such a page, sends this request.
    const url = `users/customer/merchant/${encodeURIComponent(this.storeId)}/favorite_products.json`
    const answer = call('SDK_doJSON', { method: 'GET', url, data: {} })
    try {
      const data = await dataOrThrow(answer as Promise<ApiResult<{ products?: ProductRecord[] }>>)
      this.ids = new Set(data?.products?.map(({ id }) => id))
    } catch {
      // The next drawing of a heart then loads the favourites again.
      setTimeout(() => {
        this.isRequested = false
        announceChange()
      }, this.retryPauseMs)
      this.retryPauseMs *= 2
    }
  }
}

/** Notes a changed favourite in this window. The caller sends the change to the backend. */
export function rememberFavorite(product: Product, isFavorite: boolean) {
  product.customer_favorite = isFavorite
  changedFavorites.set(keyOf(product), isFavorite)
}

import { call, callOneWay, register } from '../bridge/remote-function'
import type { FavoriteChange } from '../bridge/remote-functions'
import type { ApiResult } from '../client/api-result'
import { dataOrThrow } from '../client/data-or-throw'
import type { ProductRecord } from '../client/records/product'
import { announceChange } from '../tools/changes'
import { connectTabs } from '../tools/connect-tabs'
import { lazyService } from '../tools/lazy-service'
import { customerStore } from './customer-store'

type Product = Pick<ProductRecord, 'id' | 'customer_favorite' | 'merchants'>

/**
 * The favourites that were added (true) or removed (false) since this window opened: products' records may be
 * older. Each key has the ids of the shopper and the product.
 */
const changedFavorites = new Map<string, boolean>()

/** Tells other windows of a changed favourite. The first call also begins to listen to them. */
const otherWindows = lazyService(() => {
  const keep = ([key, isFavorite]: FavoriteChange) => {
    changedFavorites.set(key, isFavorite)
    announceChange()
  }
  const tellFramesAndTabs = connectTabs('pellmora-favorites', keep)
  // A shop that is a part of the merchant's page has another origin than our frames.
  register('Customer_favoriteChanged', async change => keep(change))
  return {
    tell(change: FavoriteChange) {
      tellFramesAndTabs(change)
      callOneWay('Customer_favoriteChanged', change)
    },
  }
})
/** Undefined for a guest, and until the shopper's account has loaded. The first call starts to load it. */
const getShopperId = () => customerStore().getCustomer()?.id
const keyOf = ({ id }: Product) => `${getShopperId()} ${id}`

/**
 * The id of the shopper for whom each product was loaded. The key is the array `merchants` of the product's
 * record, because copies of the record share that array.
 */
const shopperIdsByMerchants = new WeakMap<object, string>()

/** Whether the product is a favourite of the signed-in shopper. */
export function isFavorite(product: Product): boolean {
  otherWindows()
  return (
    changedFavorites.get(keyOf(product)) ??
    ((checkLoadedForShopper(product) && Boolean(product.customer_favorite)) ||
      isFavoriteInAccount(product))
  )
}

/**
 * Whether the product was loaded for the current shopper. A list of products can stay on the page after a
 * sign-out, with the favourites of the former shopper. The first call for a product remembers the current
 * shopper as the one for whom the product was loaded.
 */
function checkLoadedForShopper({ merchants }: Product): boolean {
  const id = getShopperId()
  if (!merchants) return true
  if (id && !shopperIdsByMerchants.has(merchants)) shopperIdsByMerchants.set(merchants, id)
  return (shopperIdsByMerchants.get(merchants) ?? id) === id
}

/**
 * The current shopper's favourites at each store. Products that were loaded before the sign-in need them,
 * because their records don't have the shopper's favourites.
 */
let accountFavorites: { id?: string; byStore: Map<string, FavoritesAtStore> } = {
  byStore: new Map(),
}

function isFavoriteInAccount({ id, merchants }: Product): boolean {
  const storeId = merchants?.[0]?.merchant_id
  const currentId = getShopperId()
  if (!storeId || !currentId || !customerStore().hasShopperChanged) return false
  if (accountFavorites.id !== currentId) accountFavorites = { id: currentId, byStore: new Map() }
  const { byStore } = accountFavorites
  if (!byStore.has(storeId)) byStore.set(storeId, new FavoritesAtStore(storeId))
  return byStore.get(storeId)!.has(id)
}

/** The shopper's favourites at one store. They load when `has` is first called. */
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
    // This code also runs in merchants' own pages, which have no backend client. There the SDK frame, a hidden
    // frame of ours, sends the request.
    const url = `users/customer/merchant/${encodeURIComponent(this.storeId)}/favorite_products.json`
    const answer = call('SDK_doJSON', { method: 'GET', url, data: {} })
    try {
      const data = await dataOrThrow(answer as Promise<ApiResult<{ products?: ProductRecord[] }>>)
      this.ids = new Set(data?.products?.map(({ id }) => id))
    } catch {
      // Drawing the page again calls `has`, which then starts a new request.
      setTimeout(() => {
        this.isRequested = false
        announceChange()
      }, this.retryPauseMs)
      this.retryPauseMs *= 2
    }
  }
}

/** Changes in this window whether the product is a favourite. The caller sends the change to the backend. */
export function setFavoriteLocally(product: Product, isFavorite: boolean) {
  product.customer_favorite = isFavorite
  changedFavorites.set(keyOf(product), isFavorite)
  otherWindows().tell([keyOf(product), isFavorite])
}

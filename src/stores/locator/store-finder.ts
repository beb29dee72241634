import type { LatLng } from '../../bridge/remote-functions'
import { failureText } from '../../client/failure-text'
import type { SearchParams } from '../../client/records/search'
import { logIfBug } from '../../tools/bugs'
import { isBlank } from '../../tools/is-blank'
import { sameId } from '../../tools/same-id'
import { type ListedStore, StoresListService } from '../stores-list'
import { matchesTypeFilter, type StoreTypeMatcher } from './store-types'

/** Says which stores the shopper can find on a map. */
export interface StoreQuery {
  /**
   * Which stores the map shows. "The products" are those that `queryParams` describes.
   * - "supply_chain": all shops, bars and restaurants that have the products. Some sell nothing online.
   * - "products": only stores that sell the products online.
   * - "merchants": the stores of `merchantIds`. The shopper can choose any of them to buy from.
   * - undefined: the stores of `merchantIds`, only to look at.
   */
  type?: string
  merchantIds?: readonly string[]
  /** Describes the products that the stores must have. */
  queryParams?: {
    /** The id of a producer: the stores must have products of this producer. */
    entity_id?: string
    /** A product search: the stores must have products that it finds. */
    products_params?: SearchParams
    /** Filters for stores, which the backend calls entities. Requests have the shopper's filters instead. */
    entities_params?: object
  }
}

/** The circle around the map's rectangle, in which stores are searched. `radius` is in metres. */
export interface SearchedArea extends LatLng {
  radius?: number
}

/** In metres: the radius of a search is this much less than the map's, to leave out pins at its edge. */
const EDGE_WIDTH = 500
/** In metres: the radius of a search if the map has none yet, or is too small. */
const DEFAULT_RADIUS = 5000
/** In metres: the least radius of a search of the type "supply_chain". */
const MIN_SUPPLY_CHAIN_RADIUS = 1000
/** In metres: the largest radius of a search of the type "products". */
const MAX_RADIUS = 1e17

/** Loads the stores for a map with a list, filters them, and remembers which store is selected. */
export class StoreFinder {
  /** The stores of the last answer, before the shopper's filters. Undefined until the first answer. */
  private unfilteredStores?: ListedStore[]
  selected?: ListedStore
  /** The store from which the shopper buys. If the query has `merchantIds`, it is selected at the start. */
  shopperStoreId?: string
  isLoading = false
  /** Why the stores didn't load, as a text for the shopper. */
  failure?: string
  /** The types of stores that the shopper has ticked, like bars. */
  typeFilter: StoreTypeMatcher = {}
  /** The text by which the shopper searches stores: a part of a name or an address. */
  searchText = ''
  // Two loaders, because a loader cancels its pending request when it starts another one.
  private readonly listLoader = new StoresListService()
  private readonly suggestionLoader = new StoresListService()

  constructor(private readonly query: StoreQuery) {}

  /** Whether the search covers only the visible area, and is repeated when the shopper moves the map. */
  get searchesMapArea(): boolean {
    const { type } = this.query
    return type === 'supply_chain' || type === 'products'
  }

  /** Whether the shopper can choose every store to buy from, even a store without the searched products. */
  get canChooseEveryStore(): boolean {
    return this.query.type === 'merchants'
  }

  /** Whether the shopper can choose this store. Some stores sell none of the searched products online. */
  canChoose({ available_products }: ListedStore): boolean {
    return (
      this.canChooseEveryStore ||
      this.query.type === 'products' ||
      Boolean(available_products?.length)
    )
  }

  /** Whether the backend filters the stores by search text and ticked types. If not, this class does. */
  get isFilteredByBackend(): boolean {
    return this.query.type === 'supply_chain'
  }

  /** The stores that match the shopper's filters. */
  get stores(): ListedStore[] | undefined {
    if (this.isFilteredByBackend) return this.unfilteredStores
    const words = this.searchText.toLowerCase().split(' ').filter(Boolean)
    return this.unfilteredStores?.filter(
      store =>
        matchesTypeFilter(store, this.typeFilter) &&
        words.every(word => store.text_search_field.includes(word)),
    )
  }

  /** Loads the stores. Resolves with false if that fails, or if a newer request has replaced this one. */
  async loadStores(area: SearchedArea): Promise<boolean> {
    this.isLoading = true
    try {
      const stores = await this.request(area)
      // A newer request is pending, so `isLoading` stays true.
      if (!stores) return false
      this.unfilteredStores = stores
      this.failure = undefined
      this.updateSelection()
    } catch (failure) {
      this.unfilteredStores = []
      this.failure = failureText(failure)
    }
    this.isLoading = false
    return !this.failure
  }

  private request(area: SearchedArea): Promise<ListedStore[] | undefined> {
    const { type, merchantIds = [], queryParams } = this.query
    const params = queryParams?.products_params
    if (type === 'supply_chain') {
      if (!queryParams || isBlank(queryParams)) return noStores()
      return this.listLoader.getByProductsSupply({
        ...queryParams,
        entities_params: this.storeFilters(area),
      })
    }
    if (type === 'products') {
      if (!params || isBlank(params)) return noStores()
      const mapRadius = searchRadius(area)
      const radius = mapRadius > 0 ? Math.min(mapRadius, MAX_RADIUS) : DEFAULT_RADIUS
      return this.listLoader.getByLocation(area, radius, { ...params, full_merchant_data: true })
    }
    return merchantIds.length ? this.listLoader.getByIds([...merchantIds]) : noStores()
  }

  /** The shopper's filters for the backend. A search by text covers all places, not only the map's area. */
  private storeFilters(area: SearchedArea) {
    const { searchText, typeFilter } = this
    const place = {
      lat: area.lat,
      lng: area.lng,
      radius: Math.max(searchRadius(area), MIN_SUPPLY_CHAIN_RADIUS),
    }
    return { ...(searchText ? { text: searchText } : place), ...typeFilter }
  }

  /** Suggests stores that have the searched products, and this text in their name or address. */
  async suggest(text: string): Promise<ListedStore[] | undefined> {
    const { queryParams } = this.query
    if (!queryParams || isBlank(queryParams)) return []
    const query = { ...queryParams, entities_params: { text } }
    return this.suggestionLoader.getByProductsSupply(query, MAX_SUGGESTIONS).catch(logIfBug)
  }

  /** Selects another store if the selected store is no longer in the list. */
  updateSelection() {
    const { stores = [], selected } = this
    const stillListed = stores.find(({ id }) => sameId(id, selected?.id))
    // No search of the map's area can find a store without a position, so such a store stays selected.
    const hasNoPosition = selected && !selected.position.length
    const first = (!this.searchesMapArea && this.shopperStore) || stores[0]
    this.selected = stillListed ?? (hasNoPosition ? selected : (first ?? selected))
  }

  /** The store from which the shopper buys, if this store is in the list. */
  get shopperStore(): ListedStore | undefined {
    return this.stores?.find(({ id }) => sameId(id, this.shopperStoreId))
  }

  isListed({ id }: ListedStore): boolean {
    return this.stores?.some(store => sameId(store.id, id)) ?? false
  }
}

const MAX_SUGGESTIONS = 5

const noStores = async (): Promise<ListedStore[]> => []

/**
 * The map's radius in metres, less `EDGE_WIDTH`. On a very small map the result is negative. The callers then
 * use a fixed radius.
 */
function searchRadius({ radius }: SearchedArea): number {
  return radius === undefined ? DEFAULT_RADIUS : radius - EDGE_WIDTH || DEFAULT_RADIUS
}

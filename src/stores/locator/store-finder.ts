import type { LatLng } from '../../bridge/remote-functions'
import { failureText } from '../../client/failure-text'
import type { SearchParams } from '../../client/records/search'
import { logIfBug } from '../../tools/bugs'
import { isBlank } from '../../tools/is-blank'
import { sameId } from '../../tools/same-id'
import { type ListedStore, StoresListService } from '../stores-list'
import { matchesTypes, type StoreTypeMatcher } from './store-types'

/** Which stores a locator shows. */
export interface StoreQuery {
  /**
   * "supply_chain": stores that have the products, by the data of the supply chain. "products": stores that
   * sell the products near a place. Any other type, like "merchants": the stores of `merchantIds`.
   */
  type?: string
  merchantIds?: readonly string[]
  queryParams?: { entity_id?: string; products_params?: SearchParams; entities_params?: object }
}

/** The area in which stores are searched. `radius` is the distance from its center to a corner, in metres. */
export interface SearchedArea extends LatLng {
  radius?: number
}

/** In metres: stores this close to the map's edge are left out, because their pins would be half hidden. */
const EDGE = 500
/** In metres: the radius if the map has none. */
const DEFAULT_RADIUS = 5000
/** In metres */
const MIN_SUPPLY_RADIUS = 1000

/** Loads the stores of a locator and filters them. Knows which one is selected. Works without a map. */
export class StoreFinder {
  /** Undefined until the first stores have loaded. */
  private loaded?: ListedStore[]
  selected?: ListedStore
  /** The current store of the page around the locator. Selected first, if the stores are a fixed list. */
  currentId?: string
  isFinding = false
  failure?: string
  types: StoreTypeMatcher = {}
  /** The text of the current search. */
  text = ''
  private readonly list = new StoresListService()
  private readonly suggestions = new StoresListService()

  constructor(private readonly query: StoreQuery) {}

  /** Whether the stores depend on the map's area. */
  get searchesAroundPlace(): boolean {
    const { type } = this.query
    return type === 'supply_chain' || type === 'products'
  }

  /** Whether the shopper can choose any of the stores, whatever products it has. */
  get canChooseAny(): boolean {
    return this.query.type === 'merchants'
  }

  /** Whether the shopper can choose this store. Usually it must have the wanted products. */
  canChoose({ available_products }: ListedStore): boolean {
    return (
      this.canChooseAny || this.query.type === 'products' || Boolean(available_products?.length)
    )
  }

  /** Whether the backend filters by type and text. For other queries, `merchants` does. */
  get backendFiltersTypes(): boolean {
    return this.query.type === 'supply_chain'
  }

  get merchants(): ListedStore[] | undefined {
    if (this.backendFiltersTypes) return this.loaded
    const words = this.text.toLowerCase().split(' ').filter(Boolean)
    return this.loaded?.filter(
      store =>
        matchesTypes(store, this.types) &&
        words.every(word => store.text_search_field.includes(word)),
    )
  }

  /** Loads the stores. Resolves with false if that fails, or if a newer request has replaced this one. */
  async find(area: SearchedArea): Promise<boolean> {
    this.isFinding = true
    try {
      const stores = await this.request(area)
      // A newer request is pending.
      if (!stores) return false
      this.loaded = stores
      this.failure = undefined
      this.keepOrSelectFirst()
    } catch (failure) {
      this.loaded = []
      this.failure = failureText(failure)
    }
    this.isFinding = false
    return !this.failure
  }

  private request(area: SearchedArea): Promise<ListedStore[] | undefined> {
    const { type, merchantIds = [], queryParams } = this.query
    const params = queryParams?.products_params
    if (type === 'supply_chain') {
      if (!queryParams || isBlank(queryParams)) return noStores()
      return this.list.getByProductsSupply({
        ...queryParams,
        entities_params: this.supplyFilters(area),
      })
    }
    if (type === 'products') {
      if (!params || isBlank(params)) return noStores()
      const radius = radiusOf(area)
      return this.list.getByLocation(area, radius > 0 ? Math.min(radius, 1e17) : DEFAULT_RADIUS, {
        ...params,
        full_merchant_data: true,
      })
    }
    return merchantIds.length ? this.list.getByIds([...merchantIds]) : noStores()
  }

  private supplyFilters(area: SearchedArea) {
    const { text, types } = this
    const place = {
      lat: area.lat,
      lng: area.lng,
      radius: Math.max(radiusOf(area), MIN_SUPPLY_RADIUS),
    }
    return { ...(text ? { text } : place), ...types }
  }

  /** Loads stores that have the products, and match a text by name or address. */
  async suggest(text: string): Promise<ListedStore[] | undefined> {
    const { queryParams } = this.query
    if (!queryParams || isBlank(queryParams)) return []
    const query = { ...queryParams, entities_params: { text } }
    return this.suggestions.getByProductsSupply(query, MOST_SUGGESTED).catch(logIfBug)
  }

  /** Keeps the selected store if it is still listed or has no position. Otherwise selects the first one. */
  keepOrSelectFirst() {
    const { merchants = [], selected } = this
    const stillListed = merchants.find(({ id }) => sameId(id, selected?.id))
    const hasNoPosition = selected && !selected.position.length
    const first = (!this.searchesAroundPlace && this.currentStore) || merchants[0]
    this.selected = stillListed ?? (hasNoPosition ? selected : (first ?? selected))
  }

  get currentStore(): ListedStore | undefined {
    return this.merchants?.find(({ id }) => sameId(id, this.currentId))
  }

  isListed({ id }: ListedStore): boolean {
    return this.merchants?.some(store => sameId(store.id, id)) ?? false
  }
}

const MOST_SUGGESTED = 5

const noStores = async (): Promise<ListedStore[]> => []

function radiusOf({ radius = EDGE }: SearchedArea): number {
  return radius - EDGE || DEFAULT_RADIUS
}

import type { LatLng } from '../../bridge/remote-functions'
import { failureText } from '../../client/failure-text'
import type { SearchParams } from '../../client/records/search'
import { logIfBug } from '../../tools/bugs'
import { isBlank } from '../../tools/is-blank'
import { sameId } from '../../tools/same-id'
import { type ListedStore, StoresListService } from '../stores-list'
import { matchesTypes, type StoreTypeMatcher } from './store-types'

/** What the stores of a locator have in common. */
export interface StoreQuery {
  /**
   * "supply_chain": they supply the products. "products": they sell them around a place. Anything else:
   * they are on a list of ids.
   */
  type?: string
  merchantIds?: readonly string[]
  queryParams?: { entity_id?: string; products_params?: SearchParams; entities_params?: object }
}

/** The part of the world in which stores are looked for; from its middle to a corner, in metres. */
export interface SearchedArea extends LatLng {
  radius?: number
}

/** What stands at the map's edge is half hidden. */
const MARGIN = 500
const WIDE = 5000
const SMALLEST = 1000

/** Which stores there are, and which of them the shopper looks at. It needs no map. */
export class StoreFinder {
  /** None, until the first ones have come. */
  private found?: ListedStore[]
  selected?: ListedStore
  /** The store that the page around the locator has: among stores of a list it is selected first. */
  currentId?: string
  isFinding = false
  failure?: string
  types: StoreTypeMatcher = {}
  /** What she has searched for. */
  text = ''
  private readonly list = new StoresListService()
  private readonly suggested = new StoresListService()

  constructor(private readonly query: StoreQuery) {}

  /** Whether stores are looked for where she is on the map. */
  get searchesAroundPlace(): boolean {
    const { type } = this.query
    return type === 'supply_chain' || type === 'products'
  }

  /** Whether any store can be chosen, whatever it has. */
  get isChoice(): boolean {
    return this.query.type === 'merchants'
  }

  /** Whether the shopper can decide for a store: one without the products is of no use to her. */
  canChoose({ available_products }: ListedStore): boolean {
    return this.isChoice || this.query.type === 'products' || Boolean(available_products?.length)
  }

  /** Only the supply's search heeds types and words itself. */
  get backendFiltersTypes(): boolean {
    return this.query.type === 'supply_chain'
  }

  get merchants(): ListedStore[] | undefined {
    if (this.backendFiltersTypes) return this.found
    const words = this.text.toLowerCase().split(' ').filter(Boolean)
    return this.found?.filter(
      store =>
        matchesTypes(store, this.types) &&
        words.every(word => store.text_search_field.includes(word)),
    )
  }

  /** Answers whether stores have come. Of several questions only the last one is answered. */
  async find(area: SearchedArea): Promise<boolean> {
    this.isFinding = true
    try {
      const stores = await this.ask(area)
      // A newer question is still under way.
      if (!stores) return false
      this.found = stores
      this.failure = undefined
      this.keepOrSelectFirst()
    } catch (failure) {
      this.found = []
      this.failure = failureText(failure)
    }
    this.isFinding = false
    return !this.failure
  }

  private ask(area: SearchedArea): Promise<ListedStore[] | undefined> {
    const { type, merchantIds = [], queryParams } = this.query
    const params = queryParams?.products_params
    if (type === 'supply_chain') {
      if (!queryParams || isBlank(queryParams)) return nothing()
      return this.list.getByProductsSupply({ ...queryParams, entities_params: this.within(area) })
    }
    if (type === 'products') {
      if (!params || isBlank(params)) return nothing()
      const radius = radiusOf(area)
      return this.list.getByLocation(area, radius > 0 ? Math.min(radius, 1e17) : WIDE, {
        ...params,
        full_merchant_data: true,
      })
    }
    return merchantIds.length ? this.list.getByIds([...merchantIds]) : nothing()
  }

  private within(area: SearchedArea) {
    const { text, types } = this
    const place = { lat: area.lat, lng: area.lng, radius: Math.max(radiusOf(area), SMALLEST) }
    return { ...(text ? { text } : place), ...types }
  }

  /** Stores that have the products, and these words in their name or address. */
  async suggest(text: string): Promise<ListedStore[] | undefined> {
    const { queryParams } = this.query
    if (!queryParams || isBlank(queryParams)) return []
    const query = { ...queryParams, entities_params: { text } }
    return this.suggested.getByProductsSupply(query, MOST_SUGGESTED).catch(logIfBug)
  }

  /** She still looks at the same store, as long as it is there. One without a place is everywhere. */
  keepOrSelectFirst() {
    const { merchants = [], selected } = this
    const same = merchants.find(({ id }) => sameId(id, selected?.id))
    const isNowhere = selected && !selected.position.length
    const first = (!this.searchesAroundPlace && this.currentStore) || merchants[0]
    this.selected = same ?? (isNowhere ? selected : (first ?? selected))
  }

  get currentStore(): ListedStore | undefined {
    return this.merchants?.find(({ id }) => sameId(id, this.currentId))
  }

  isListed({ id }: ListedStore): boolean {
    return this.merchants?.some(store => sameId(store.id, id)) ?? false
  }
}

const MOST_SUGGESTED = 5

const nothing = async (): Promise<ListedStore[]> => []

function radiusOf({ radius = MARGIN }: SearchedArea): number {
  return radius - MARGIN || WIDE
}

import type { LatLng } from '../../bridge/remote-functions'
import { failureText } from '../../client/failure-text'
import type { MerchantRecord } from '../../client/records/merchant'
import type { OfferType } from '../../client/records/search'
import { findPlace } from '../../outside/maps/places'
import { sameId } from '../../tools/same-id'
import { approximateLocation, mapLocation } from '../locator/map-location'
import { nearestFirst } from '../nearness'
import { type ListedStore, StoresListService } from '../stores-list'

/** How the shopper wants to get an order. Pickup is called `pickup` here, but `pick_up` in `OfferType`. */
export type WantedOfferType = 'pickup' | 'delivery' | 'shipping'

export interface NearbySearchOptions {
  merchantsIds: readonly string[]
  currentMerchantId?: string
  offerType?: WantedOfferType
  /** The address as the shopper has typed it. */
  userAddress?: string
}

/** Finds an app's stores that serve a place, for example by delivery. The nearest store is first. */
export class NearbyStoreFinder {
  /** Undefined until the first stores have loaded. */
  stores?: ListedStore[]
  selected?: ListedStore
  /** The place from which distances are measured. */
  distanceOrigin?: LatLng
  /** The shopper's full address, as the maps service has it. */
  address?: string
  /** Why the address wasn't found, as a text for the shopper. The stores show anyway. */
  addressProblem?: string
  /** True if no store delivers to the shopper, for example. `stores` then has those that deliver elsewhere. */
  isOfferTypeUnavailable = false
  /** Why the stores didn't load, as a text for the shopper. */
  failure?: string
  isLoading = false
  private readonly loader = new StoresListService()

  /** `options` is a function, because the shopper may change to another store later. */
  constructor(private readonly options: () => NearbySearchOptions) {}

  /** Returns where to search first: the shopper's address, the last map's place, or where they probably are. */
  async chooseStartPlace(): Promise<LatLng> {
    const { userAddress } = this.options()
    if (!userAddress?.trim()) return mapLocation().getCenter() ?? approximateLocation()
    mapLocation().updateCenter()
    try {
      const place = await findPlace({ address: userAddress })
      this.address = place.stringAddress
      return place
    } catch (failure) {
      this.addressProblem = failureText(failure)
      console.error("Can't get your address.", this.addressProblem)
      return approximateLocation()
    }
  }

  /** Loads the stores that serve a place. Resolves with false if a newer request has replaced this one. */
  async loadStoresNear({ lat, lng }: LatLng): Promise<boolean> {
    const { merchantsIds, offerType } = this.options()
    this.rememberPlace({ lat, lng })
    this.isLoading = true
    this.failure = undefined
    try {
      const stores = await this.loader.getByIds(
        [...merchantsIds],
        offerType as OfferType,
        this.distanceOrigin,
      )
      // A newer request is pending, so `isLoading` stays true.
      if (!stores) return false
      this.isOfferTypeUnavailable = false
      this.setStores(stores)
      this.selected = this.shopperStore ?? this.stores![0] ?? this.selected
    } catch (failure) {
      console.error('No matching merchants')
      const isUnavailable = !isLostRequest(failure)
      if (isUnavailable) {
        const storesElsewhere = await this.loadStoresElsewhere()
        if (!storesElsewhere) return false
        this.setStores(storesElsewhere)
      } else this.failure = failureText(failure)
      this.isOfferTypeUnavailable = isUnavailable
      this.stores ??= []
    }
    this.isLoading = false
    return true
  }

  /** If no store delivers to the shopper, they see those that deliver elsewhere. */
  private async loadStoresElsewhere() {
    const { merchantsIds, offerType } = this.options()
    if (!offerType) return []
    const stores = await this.loader.getByIds([...merchantsIds]).catch(() => [])
    return stores?.filter(store => hasOfferType(store, offerType))
  }

  sortByDistanceFrom(from: LatLng) {
    this.rememberPlace(from)
    this.setStores(this.stores ?? [])
  }

  private rememberPlace(from: LatLng) {
    this.distanceOrigin = from
    mapLocation().updateCenter(from)
  }

  get shopperStore(): ListedStore | undefined {
    return this.stores?.find(store => this.isCurrent(store))
  }

  isCurrent({ id }: MerchantRecord): boolean {
    return sameId(id, this.options().currentMerchantId)
  }

  private setStores(stores: readonly ListedStore[]) {
    this.stores = nearestFirst(stores, this.distanceOrigin)
  }
}

/** The backend's refusals are texts. For a lost request, the failure is an object. */
const isLostRequest = (failure: unknown) => typeof failure === 'object'

function hasOfferType(
  { pickup, pick_up, delivery, shipping }: MerchantRecord,
  wanted: WantedOfferType,
) {
  return Boolean({ pickup: pickup ?? pick_up, delivery, shipping }[wanted])
}

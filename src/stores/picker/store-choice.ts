import type { LatLng } from '../../bridge/remote-functions'
import { failureText } from '../../client/failure-text'
import type { MerchantRecord } from '../../client/records/merchant'
import type { OfferType } from '../../client/records/search'
import { findPlace } from '../../outside/maps/places'
import { sameId } from '../../tools/same-id'
import { approximateLocation, mapLocation } from '../locator/map-location'
import { nearestFirst } from '../nearness'
import { type ListedStore, listed, StoresListService } from '../stores-list'

/** How an app's shopper wants her bottles; the stores' records use the same words. */
export type WantedOffer = 'pickup' | 'delivery' | 'shipping'

export interface ChoiceOptions {
  merchantsIds: readonly string[]
  /** All stores of the app, for places to which none of them comes. */
  merchants?: readonly MerchantRecord[]
  currentMerchantId?: string
  offerType?: WantedOffer
  /** As she has typed it. */
  userAddress?: string
}

/** An app's stores, seen from where its shopper is. */
export class StoreChoice {
  /** None, until the first ones have come; the nearest first. */
  stores?: ListedStore[]
  selected?: ListedStore
  /** Distances are measured from here. */
  distancesFrom?: LatLng
  /** Her address in full. */
  address?: string
  /** What was wrong with it: the stores show all the same. */
  addressFault?: string
  /** No store offers there what she wants; those in the list do it elsewhere. */
  isOutOfReach = false
  /** Why none came. */
  failure?: string
  isFinding = false
  private readonly list = new StoresListService()

  /** Read anew each time: an app's shopper may change her store meanwhile. */
  constructor(private readonly options: () => ChoiceOptions) {}

  /** Her address counts more than a map that she has left somewhere. */
  async start(): Promise<LatLng> {
    const { userAddress } = this.options()
    if (!userAddress?.trim()) return mapLocation().getCenter() ?? approximateLocation()
    mapLocation().updateCenter()
    try {
      const place = await findPlace({ address: userAddress })
      this.address = place.stringAddress
      return place
    } catch (failure) {
      this.addressFault = failureText(failure)
      console.error("Can't get your address.", this.addressFault)
      return approximateLocation()
    }
  }

  /** The stores that offer at this place what she wants. Answers whether they are all here. */
  async findFrom({ lat, lng }: LatLng): Promise<boolean> {
    const { merchantsIds, merchants = [], offerType } = this.options()
    this.lookFrom({ lat, lng })
    this.isFinding = true
    this.failure = undefined
    try {
      const stores = await this.list.getByIds(
        [...merchantsIds],
        offerType as OfferType,
        this.distancesFrom,
      )
      // A newer question is still under way.
      if (!stores) return false
      this.isOutOfReach = false
      this.show(stores)
      this.selected = this.currentStore ?? this.stores![0] ?? this.selected
    } catch (failure) {
      this.isOutOfReach = !isLost(failure)
      console.error('No matching merchants')
      const others = merchants.filter(store => offerType && offers(store, offerType))
      if (this.isOutOfReach) this.show(others.map(store => listed(store)))
      else this.failure = failureText(failure)
      this.stores ??= []
    }
    this.isFinding = false
    return true
  }

  /** Sorts them anew; which ones they are stays. */
  measureFrom(from: LatLng) {
    this.lookFrom(from)
    this.show(this.stores ?? [])
  }

  private lookFrom(from: LatLng) {
    this.distancesFrom = from
    mapLocation().updateCenter(from)
  }

  get currentStore(): ListedStore | undefined {
    return this.stores?.find(store => this.isCurrent(store))
  }

  isCurrent({ id }: MerchantRecord): boolean {
    return sameId(id, this.options().currentMerchantId)
  }

  private show(stores: readonly ListedStore[]) {
    this.stores = nearestFirst(stores, this.distancesFrom)
  }
}

/** The backend refuses in words; what got lost on the way has none. */
const isLost = (failure: unknown) => typeof failure === 'object'

function offers({ pickup, pick_up, delivery, shipping }: MerchantRecord, wanted: WantedOffer) {
  return Boolean({ pickup: pickup ?? pick_up, delivery, shipping }[wanted])
}

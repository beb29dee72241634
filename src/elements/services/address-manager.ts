import { customerStore } from '../../models/customer-store'
import { addressOfPlace, type PlaceRecord } from '../../outside/address-of-place'
import { digest } from '../../tools/digest'
import { storageService } from './storage'

type ElementsAddress = NonNullable<ReturnType<typeof autocompleteFormat>>

export interface KnownAddress {
  address: string
  addressObj: ElementsAddress | null
}

/** Nothing for a place from which no address can be made. */
export function autocompleteFormat(place?: PlaceRecord | null, zipcode?: string) {
  try {
    return addressOfPlace(place, zipcode)
  } catch (failure) {
    console.error("Can't autocomplete address", failure)
    return null
  }
}

type Listener = (known: KnownAddress) => void
const listeners = new Set<Listener>()

/** The shopper's last address, with which the next product page opens. */
export const addressManager = {
  /** The record is JSON still, as it was stored. */
  async getLastLocation(): Promise<{ address: string | null; addressObj: string | null }> {
    const address = await storageService.fetch('lastKnownLocation')
    const addressObj = await storageService.fetch('lastKnownLocationObj')
    // Older versions stored the word for a place without an address.
    if (!address || address === 'undefined') return { address: null, addressObj: null }
    return { address, addressObj: addressObj ?? null }
  },

  /** Tells every view of it; a place without an address is none. */
  storeAddress(place?: PlaceRecord | null) {
    const address = place?.formatted_address
    if (!address) return
    const addressObj = autocompleteFormat(place)
    // A browser that keeps nothing asks again on the next page.
    storageService.store('lastKnownLocation', address).catch(() => {})
    storageService.store('lastKnownLocationObj', JSON.stringify(addressObj)).catch(() => {})
    const home = customerStore().getCustomer()?.default_address?.full_address ?? ''
    storageService.store('lastKnownLocationNotHome', digest(home)).catch(() => {})
    for (const listener of listeners) listener({ address, addressObj })
  },

  /** Whether the last address took the place of her own one, which every page hears of anew. */
  async isChosenOver(home: string): Promise<boolean> {
    const mark = await storageService.fetch('lastKnownLocationNotHome').catch(() => undefined)
    return mark === digest(home)
  },

  /** Returns what ends the listening. */
  onChange(listener: Listener): () => void {
    listeners.add(listener)
    return () => listeners.delete(listener)
  },
}

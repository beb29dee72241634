import { CHOSEN_ADDRESS_KEYS } from '../../models/chosen-address-keys'
import { customerStore } from '../../models/customer-store'
import { addressOfPlace, type PlaceRecord } from '../../outside/address-of-place'
import { digest } from '../../tools/digest'
import { storageService } from './storage'

type AddressOfPlace = NonNullable<ReturnType<typeof autocompleteFormat>>

/** An address that the shopper has chosen: as a text, and as a record. */
export interface ChosenAddress {
  address: string
  addressObj: AddressOfPlace | null
}

/** Turns a place of the maps service into an address record. Returns null if that isn't possible. */
export function autocompleteFormat(place?: PlaceRecord | null, zipcode?: string) {
  try {
    return addressOfPlace(place, zipcode)
  } catch (failure) {
    console.error("Can't autocomplete address", failure)
    return null
  }
}

type Listener = (known: ChosenAddress) => void
const listeners = new Set<Listener>()

/** Stores the address that the shopper has chosen last, so that the next product page uses the same address. */
export const addressManager = {
  /**
   * Reads the address that the shopper has chosen last, not their position. `addressObj` is the address record
   * as JSON text.
   */
  async getLastLocation(): Promise<{ address: string | null; addressObj: string | null }> {
    const address = await storageService.fetch(CHOSEN_ADDRESS_KEYS.text)
    const addressObj = await storageService.fetch(CHOSEN_ADDRESS_KEYS.record)
    // Older versions stored the text "undefined" for a place without an address.
    if (!address || address === 'undefined') return { address: null, addressObj: null }
    return { address, addressObj: addressObj ?? null }
  },

  /** Stores the address that the shopper has chosen, not a store's address, and reports it to all listeners. */
  storeAddress(place?: PlaceRecord | null) {
    const address = place?.formatted_address
    if (!address) return
    const addressObj = autocompleteFormat(place)
    // If storing fails, the shopper only has to choose the address again on the next page.
    storageService.store(CHOSEN_ADDRESS_KEYS.text, address).catch(() => {})
    storageService.store(CHOSEN_ADDRESS_KEYS.record, JSON.stringify(addressObj)).catch(() => {})
    // Remembers the current home address, so that it doesn't replace the chosen address later.
    const home = customerStore().getCustomer()?.default_address?.full_address ?? ''
    storageService.store(CHOSEN_ADDRESS_KEYS.replacedHome, digest(home)).catch(() => {})
    for (const listener of listeners) listener({ address, addressObj })
  },

  /**
   * Whether the shopper has chosen another address instead of this home address. The account page sends the
   * home address again with each change of the account, and it must not replace the chosen address.
   */
  async hasShopperReplacedHome(home: string): Promise<boolean> {
    const homeAtChoice = await storageService
      .fetch(CHOSEN_ADDRESS_KEYS.replacedHome)
      .catch(() => undefined)
    return homeAtChoice === digest(home)
  },

  /** Calls `listener` when the shopper has chosen an address. Returns a function that removes the listener. */
  onChange(listener: Listener): () => void {
    listeners.add(listener)
    return () => listeners.delete(listener)
  },
}

import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { failureText } from '../../client/failure-text'
import type { AddressRecord } from '../../client/records/address'
import { messages } from '../../common/message-service'
import { findHouseNumber, type PlaceRecord } from '../../outside/address-of-place'
import { geolocation } from '../../outside/maps/geolocation-service'
import { isUnknownPlace } from '../../outside/maps/places'
import { FIELDS_UNKNOWN_TO_MAPS } from '../../pieces/address-field-props'
import type { PublicText, Reportable } from '../../tools/public-text'
import { addressService } from '../address-service'
import { isBackendRefusal, refusalText } from '../refusal'
import { withSpinner } from '../with-spinner'

const NO_HOUSE_NUMBER_TEXT =
  'Your address must contain street number. If you have included a street number please contact us.'
const CHECK_FIELDS_TEXT = 'Please make sure that the street and the zipcode are valid'
const NOT_FOUND_TEXT = `Can't add your address. ${CHECK_FIELDS_TEXT}` as const
const NO_POSITION_TEXT = "Can't add your address. Please type it in the field below."

/**
 * An edited address is sent with its title, apartment and recipient, and with these fields if it has them. The
 * position on the map isn't sent, because the backend finds the new one itself.
 */
const SENT_IF_PRESENT = ['city', 'default', 'id', 'state', 'street_address', 'zipcode'] as const

const REGION_FIELDS = ['city', 'state'] as const

const confirmTownText = ({ city, state }: AddressRecord) =>
  `We found this address in ${[city, state].filter(Boolean).join(', ')}. If that is right, please save it again.`

/**
 * What the shopper chooses an address for: where an order is delivered ('Payment'), or where bills go
 * ('Billing'). In the profile, where nothing is ordered, the purpose is 'Profile' or undefined.
 */
export type AddressPurpose = 'Payment' | 'Billing' | 'Profile' | undefined

interface AddressFormOptions {
  /** Undefined for a new address. */
  addressToEdit?: AddressRecord
  /** Whether orders are delivered to this address. If so, a new address is checked with the map. */
  isForDelivery: boolean
  /** Saves the address. If that fails, the shopper sees an error message, and the promise rejects. */
  saveAddress(address: AddressRecord): Promise<unknown>
}

/** State of the address form, from the search on the map until the address is saved. */
export class AddressFormState {
  address: AddressRecord
  /** Whether the form shows the search on the map. Otherwise it shows fields for the address. */
  isSearching: boolean
  /** The error to show. Any change of the address removes it. */
  fault?: string
  /** If the map doesn't answer, the address is saved as the shopper has typed it. */
  isMapUnavailable = false
  isSaving = false
  /** The address as the map has returned it, without the shopper's changes. */
  private mapAddress: AddressRecord = {}

  constructor(private readonly options: AddressFormOptions) {
    this.address = { ...options.addressToEdit }
    this.isSearching = !options.addressToEdit
  }

  setFields(typed: AddressRecord) {
    Object.assign(this.address, typed)
    this.fault = undefined
  }

  /** A city or state that the map has given can't be edited. */
  isLocked(field: 'city' | 'state'): boolean {
    return Boolean(this.mapAddress[field])
  }

  searchAgain() {
    this.replaceAddress({})
    this.isSearching = true
  }

  enterByHand() {
    this.replaceAddress({})
    this.isSearching = false
  }

  /** Returns false, and shows an error, if the place has a street without a house number. */
  fillFromPlace(place: PlaceRecord): boolean {
    const address = addressService.autocompleteFormat(place, this.address.zipcode)
    this.isMapUnavailable = false
    if (!address) {
      this.showError(NO_HOUSE_NUMBER_TEXT)
      return false
    }
    this.replaceAddress(address)
    this.isSearching = false
    return true
  }

  async fillFromCurrentPosition() {
    tracker().trackEvent('Customer', 'Address', 'GPS Location')
    const addressBefore = this.address
    // The browser may first ask for permission. Meanwhile the shopper may have chosen another address.
    const isStillWanted = () => this.address === addressBefore
    try {
      const place = await withSpinner(() => geolocation().fetchAll())
      if (isStillWanted()) this.fillFromPlace(place)
    } catch (failure) {
      console.error("Can't add your address.", failure)
      if (isStillWanted()) this.showError(NO_POSITION_TEXT)
    }
  }

  /** Returns whether the address was saved. */
  async save(): Promise<boolean> {
    if (this.isSaving) return false
    this.isSaving = true
    this.fault = undefined
    try {
      if (!this.options.addressToEdit && !(await this.checkNewAddressWithMap())) return false
      await this.options.saveAddress(this.options.addressToEdit ? this.editedRecord : this.address)
      return true
    } catch (failure) {
      const action = this.options.addressToEdit ? 'edit' : 'add'
      const reason = isBackendRefusal(failure) ? refusalText(failure) : failureText(failure)
      this.fault = `Can't ${action} your address. ${reason ?? CHECK_FIELDS_TEXT}`
      return false
    } finally {
      this.isSaving = false
    }
  }

  private get editedRecord(): AddressRecord {
    const { address } = this
    const fields = SENT_IF_PRESENT.filter(field => field in address).map(field => [
      field,
      address[field],
    ])
    // An empty text removes what is stored in this field.
    const personalFields = FIELDS_UNKNOWN_TO_MAPS.map(field => [field, address[field] ?? ''])
    return Object.fromEntries([...fields, ...personalFields])
  }

  /**
   * Makes sure that a courier can find a new address. If the shopper has changed the street, the form gets the
   * map's address for that street. Returns false, and shows an error, if the address can't be saved.
   */
  private async checkNewAddressWithMap(): Promise<boolean> {
    if (!this.options.isForDelivery) return true
    // Only the street is compared: a city and state from the map can't be edited.
    const isStreetFromMap = this.address.street_address === this.mapAddress.street_address
    if (!isStreetFromMap && !(await this.replaceByMapAddress())) return false
    if (this.isMapUnavailable || addressService.isAddressValid(this.address, true)) return true
    const fields = Object.keys(this.mapAddress) as (keyof AddressRecord)[]
    const entries = fields.map(field => [field, this.address[field]])
    this.showError(addressService.formatKeys(Object.fromEntries(entries)))
    return false
  }

  /** Replaces the typed address by the map's. Returns false if the address can't be saved yet. */
  private async replaceByMapAddress(): Promise<boolean> {
    if (this.isMapUnavailable) return this.checkWithoutMap()
    const { address: typed, mapAddress: lastMapAddress } = this
    try {
      const line = addressService.toFullAddress(this.address)
      const place = await withSpinner(() => geolocation().geocodeAddress(line))
      tracker().trackEvent('Customer', 'Address', 'Manual Address')
      if (!this.fillFromPlace(place)) return false
    } catch (failure) {
      if (!isUnknownPlace(failure)) return this.checkWithoutMap()
      this.showError(NOT_FOUND_TEXT)
      return false
    }
    for (const field of FIELDS_UNKNOWN_TO_MAPS) this.address[field] = typed[field]
    // For some places the map knows no city or state. Then the typed city or state stays.
    for (const field of REGION_FIELDS) this.address[field] ||= typed[field]
    // If the map doesn't know the street in this town, it may return a street in another town. The shopper
    // then has to confirm that town.
    const isElsewhere = REGION_FIELDS.some(
      field => lastMapAddress[field] && this.address[field] !== lastMapAddress[field],
    )
    if (!isElsewhere) return true
    this.fault = confirmTownText(this.address)
    messages().failure(undefined, this.fault)
    return false
  }

  /** Called when the map doesn't answer. Accepts the typed address if it has a house number. */
  private checkWithoutMap(): boolean {
    this.isMapUnavailable = true
    // The position on the map belongs to the old street, and would send the courier there.
    const { place_id, location, ...typed } = this.address
    const street_number = findHouseNumber(typed.street_address)
    if (street_number) this.address = { ...typed, street_number }
    else this.showError(NO_HOUSE_NUMBER_TEXT)
    return Boolean(street_number)
  }

  /** Replaces all fields except the id, which an edited address must keep. */
  private replaceAddress(address: AddressRecord) {
    const { id } = this.address
    this.mapAddress = address
    this.address = { ...address, ...(id && { id }) }
    this.fault = undefined
  }

  private showError<const Text extends string>(text: Text & Reportable<Text>) {
    this.fault = text
    messages().error(text as PublicText)
  }
}

import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { failureText } from '../../client/failure-text'
import type { AddressRecord } from '../../client/records/address'
import { messages } from '../../common/message-service'
import { type PlaceRecord, typedHouseNumber } from '../../outside/address-of-place'
import { geolocation } from '../../outside/maps/geolocation-service'
import { isUnknownPlace } from '../../outside/maps/places'
import { PERSONAL_ADDRESS_FIELDS } from '../../pieces/address-field-props'
import { addressService } from '../address-service'
import { withSpinner } from '../with-spinner'

const NO_HOUSE =
  'Your address must contain street number. If you have included a street number please contact us.'
const NOT_FOUND =
  "Can't add your address. Please make sure that the street and the zipcode are valid"
const NO_POSITION = "Can't add your address. Please type it in the field below."

/** Fields that an edit sends, besides the personal ones. The backend looks up the position itself. */
const EDIT_FIELDS = ['city', 'default', 'id', 'state', 'street_address', 'zipcode'] as const

const REGION = ['city', 'state'] as const

const confirmTownText = ({ city, state }: AddressRecord) =>
  `We found this address in ${[city, state].filter(Boolean).join(', ')}. If that is right, please save it again.`

/**
 * What the address is for. 'Payment' is the delivery address of an order, 'Billing' the one on its
 * bill.
 */
export type AddressPurpose = 'Payment' | 'Billing' | 'Profile' | undefined

interface AddressFormOptions {
  /** The address to edit; undefined for a new one. */
  addressToEdit?: AddressRecord
  /** Whether orders are delivered to this address. Then the map has to know it. */
  isForDelivery: boolean
  /** Saves the address. If that fails, this function has already shown the shopper why. */
  saveAddress(address: AddressRecord): Promise<unknown>
}

/** State of the address form, from the search on the map until the address is saved. */
export class AddressForm {
  address: AddressRecord
  /**
   * The form shows only the search, until a place is chosen or the shopper prefers to type the
   * address.
   */
  isSearching: boolean
  /** The error to show. Any change of the address removes it. */
  fault?: string
  /** Without the map, the address is saved as typed. */
  isMapUnavailable = false
  isSaving = false
  /** The address as the map has found it. */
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

  /**
   * Fills the form with the place that the shopper has chosen. A place without a house number is
   * refused, and the search stays.
   */
  usePlace(place: PlaceRecord): boolean {
    const address = addressService.autocompleteFormat(place, this.address.zipcode)
    this.isMapUnavailable = false
    if (!address) {
      this.showError(NO_HOUSE)
      return false
    }
    this.replaceAddress(address)
    this.isSearching = false
    return true
  }

  async useCurrentPosition() {
    tracker().trackEvent('Customer', 'Address', 'GPS Location')
    const before = this.address
    // The browser may ask for permission first, and the shopper may enter an address before
    // answering.
    const isAwaited = () => this.address === before
    try {
      const place = await withSpinner(() => geolocation().fetchAll())
      if (isAwaited()) this.usePlace(place)
    } catch (failure) {
      console.error("Can't add your address.", failure)
      if (isAwaited()) this.showError(NO_POSITION)
    }
  }

  /** Returns whether the address was saved. */
  async save(): Promise<boolean> {
    if (this.isSaving) return false
    this.isSaving = true
    this.fault = undefined
    try {
      if (!this.options.addressToEdit && !(await this.prepareForDelivery())) return false
      await this.options.saveAddress(this.options.addressToEdit ? this.changes : this.address)
      return true
    } catch (failure) {
      this.fault = failureText(failure)
      return false
    } finally {
      this.isSaving = false
    }
  }

  /** The fields that an edit sends. */
  private get changes(): AddressRecord {
    const { address } = this
    const fields = EDIT_FIELDS.filter(field => field in address).map(field => [
      field,
      address[field],
    ])
    // An empty text removes what is stored in this field.
    const personal = PERSONAL_ADDRESS_FIELDS.map(field => [field, address[field] ?? ''])
    return Object.fromEntries([...fields, ...personal])
  }

  /**
   * Returns whether a courier can find the address. If the shopper has changed the street that the map had
   * found, the map is asked again.
   */
  private async prepareForDelivery(): Promise<boolean> {
    if (!this.options.isForDelivery) return true
    // Only the street is compared: a city and state from the map can't be edited.
    const isAsFound = this.address.street_address === this.mapAddress.street_address
    if (!isAsFound && !(await this.lookUpTyped())) return false
    if (this.isMapUnavailable || addressService.isAddressValid(this.address, true)) return true
    const fields = Object.keys(this.mapAddress) as (keyof AddressRecord)[]
    const answers = fields.map(field => [field, this.address[field]])
    this.showError(addressService.formatKeys(Object.fromEntries(answers)))
    return false
  }

  /** Asks the map for the typed address. Returns false if the address can't be saved yet. */
  private async lookUpTyped(): Promise<boolean> {
    if (this.isMapUnavailable) return this.acceptAsTyped()
    const { address: typed, mapAddress: before } = this
    try {
      const line = addressService.toFullAddress(this.address)
      const place = await withSpinner(() => geolocation().geocodeAddress(line))
      tracker().trackEvent('Customer', 'Address', 'Manual Address')
      if (!this.usePlace(place)) return false
    } catch (failure) {
      if (!isUnknownPlace(failure)) return this.acceptAsTyped()
      this.showError(NOT_FOUND)
      return false
    }
    for (const field of PERSONAL_ADDRESS_FIELDS) this.address[field] = typed[field]
    // For some places the map knows no city or state. Then the typed ones stay.
    for (const field of REGION) this.address[field] ||= typed[field]
    // A map that doesn't know the street in this town may answer with one in another town.
    const isElsewhere = REGION.some(field => before[field] && this.address[field] !== before[field])
    if (isElsewhere) this.showError(confirmTownText(this.address))
    return !isElsewhere
  }

  /** For times when the map doesn't answer: accepts a typed address that has a house number. */
  private acceptAsTyped(): boolean {
    this.isMapUnavailable = true
    // The position belongs to the former street, and would send the courier there.
    const { place_id, location, ...typed } = this.address
    const street_number = typedHouseNumber(typed.street_address)
    if (street_number) this.address = { ...typed, street_number }
    else this.showError(NO_HOUSE)
    return Boolean(street_number)
  }

  /** Replaces all fields. A stored address keeps its id. */
  private replaceAddress(address: AddressRecord) {
    const { id } = this.address
    this.mapAddress = address
    this.address = { ...address, ...(id && { id }) }
    this.fault = undefined
  }

  private showError(text: string) {
    this.fault = text
    messages().error(text)
  }
}

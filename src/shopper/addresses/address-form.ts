import { tracker } from '../../bridge/analytics/analytics-dispatcher'
import { failureText } from '../../client/failure-text'
import type { AddressRecord } from '../../client/records/address'
import { messages } from '../../common/message-service'
import { type PlaceRecord, typedHouseNumber } from '../../outside/address-of-place'
import { geolocation } from '../../outside/maps/geolocation-service'
import { isUnknownPlace } from '../../outside/maps/places'
import { PERSONAL_ADDRESS_FIELDS } from '../../pieces/address-field'
import { addressService } from '../address-service'
import { withSpinner } from '../with-spinner'

const NO_HOUSE =
  'Your address must contain street number. If you have included a street number please contact us.'
const NOT_FOUND =
  "Can't add your address. Please make sure that the street and the zipcode are valid"
const NO_POSITION = "Can't add your address. Please type it in the field below."

/** What is changed of a place. Where that is on the map is the backend's to say. */
const EDITED = ['city', 'default', 'id', 'state', 'street_address', 'zipcode'] as const

const REGION = ['city', 'state'] as const

const foundIn = ({ city, state }: AddressRecord) =>
  `We found this address in ${[city, state].filter(Boolean).join(', ')}. If that is right, please save it again.`

/** Where an order goes, or who pays it; in the profile it is neither. */
export type AddressUse = 'Payment' | 'Billing' | 'Profile' | undefined

interface AddressFormOptions {
  /** The address that is changed; none for a new one. */
  stored?: AddressRecord
  /** Orders go there, so it has to be on the map. */
  isForDelivery: boolean
  /** Fails when the address was not taken, and has said why by then. */
  send(address: AddressRecord): Promise<unknown>
}

/** An address from the first letter in the search until it is saved. */
export class AddressForm {
  address: AddressRecord
  /** Until a place is chosen or she prefers to type, there is nothing but the search. */
  isSearching: boolean
  /** What went wrong last, until something is changed. */
  fault?: string
  /** Without the map, the address is taken as she types it. */
  isMapUnavailable = false
  isSaving = false
  private found: AddressRecord = {}

  constructor(private readonly options: AddressFormOptions) {
    this.address = { ...options.stored }
    this.isSearching = !options.stored
  }

  set(typed: AddressRecord) {
    Object.assign(this.address, typed)
    this.fault = undefined
  }

  /** What the map has said is not for typing. */
  isLocked(field: 'city' | 'state'): boolean {
    return Boolean(this.found[field])
  }

  searchAgain() {
    this.replace({})
    this.isSearching = true
  }

  enterByHand() {
    this.replace({})
    this.isSearching = false
  }

  /** A place that the shopper has chosen. One without a house leaves her at the search. */
  usePlace(place: PlaceRecord): boolean {
    const address = addressService.autocompleteFormat(place, this.address.zipcode)
    this.isMapUnavailable = false
    if (!address) {
      this.fail(NO_HOUSE)
      return false
    }
    this.replace(address)
    this.isSearching = false
    return true
  }

  async useCurrentPosition() {
    tracker().trackEvent('Customer', 'Address', 'GPS Location')
    const before = this.address
    // The browser may ask her first, and she may answer when she has given an address already.
    const isAwaited = () => this.address === before
    try {
      const place = await withSpinner(() => geolocation().fetchAll())
      if (isAwaited()) this.usePlace(place)
    } catch (failure) {
      console.error("Can't add your address.", failure)
      if (isAwaited()) this.fail(NO_POSITION)
    }
  }

  /** Answers whether it is saved. */
  async save(): Promise<boolean> {
    if (this.isSaving) return false
    this.isSaving = true
    this.fault = undefined
    try {
      if (!this.options.stored && !(await this.isReady())) return false
      await this.options.send(this.options.stored ? this.changes : this.address)
      return true
    } catch (failure) {
      this.fault = failureText(failure)
      return false
    } finally {
      this.isSaving = false
    }
  }

  private get changes(): AddressRecord {
    const { address } = this
    const fields = EDITED.filter(field => field in address).map(field => [field, address[field]])
    // Where she has left one empty, the stored one goes.
    const own = PERSONAL_ADDRESS_FIELDS.map(field => [field, address[field] ?? ''])
    return Object.fromEntries([...fields, ...own])
  }

  /** Whether a courier can find it. What she typed over the map's words is looked up again. */
  private async isReady(): Promise<boolean> {
    if (!this.options.isForDelivery) return true
    // City and state can't differ: where the map has said them, they are not for typing.
    const isAsFound = this.address.street_address === this.found.street_address
    if (!isAsFound && !(await this.lookUp())) return false
    if (this.isMapUnavailable || addressService.isAddressValid(this.address, true)) return true
    const asked = Object.keys(this.found) as (keyof AddressRecord)[]
    const answers = asked.map(field => [field, this.address[field]])
    this.fail(addressService.formatKeys(Object.fromEntries(answers)))
    return false
  }

  private async lookUp(): Promise<boolean> {
    if (this.isMapUnavailable) return this.takeAsTyped()
    const { address: typed, found: before } = this
    try {
      const line = addressService.toFullAddress(this.address)
      const place = await withSpinner(() => geolocation().geocodeAddress(line))
      tracker().trackEvent('Customer', 'Address', 'Manual Address')
      if (!this.usePlace(place)) return false
    } catch (failure) {
      if (!isUnknownPlace(failure)) return this.takeAsTyped()
      this.fail(NOT_FOUND)
      return false
    }
    for (const field of PERSONAL_ADDRESS_FIELDS) this.address[field] = typed[field]
    // The map names no town or state of some places.
    for (const field of REGION) this.address[field] ||= typed[field]
    // Where it knows no such street in her town, the map may answer with one in another.
    const isElsewhere = REGION.some(field => before[field] && this.address[field] !== before[field])
    if (isElsewhere) this.fail(foundIn(this.address))
    return !isElsewhere
  }

  private takeAsTyped(): boolean {
    this.isMapUnavailable = true
    // Where the map put another street would send the courier there.
    const { place_id, location, ...typed } = this.address
    const street_number = typedHouseNumber(typed.street_address)
    if (street_number) this.address = { ...typed, street_number }
    else this.fail(NO_HOUSE)
    return Boolean(street_number)
  }

  /** Another address under the same id. */
  private replace(address: AddressRecord) {
    const { id } = this.address
    this.found = address
    this.address = { ...address, ...(id && { id }) }
    this.fault = undefined
  }

  private fail(words: string) {
    this.fault = words
    messages().error(words)
  }
}

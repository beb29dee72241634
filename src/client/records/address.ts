/** A shopper's delivery or billing address. */
export interface AddressRecord {
  /** Missing until the address is stored. */
  id?: string
  /** The shopper's own name for the address, like "Home". */
  title?: string
  /** Street and house number, like "12 Harbour Street". */
  street_address?: string
  /** The older name of `street_address`, with the same content. */
  street?: string
  /** The house number alone. */
  street_number?: string
  /** Apartment or floor. */
  apt?: string
  /** A note for couriers who deliver to this address, like "Ring at the yard". */
  order_note?: string
  city?: string
  /** Like "RI". */
  state?: string
  zipcode?: string
  /** Like "US". */
  country_code?: string
  /** The id of the address at the maps service. */
  place_id?: string
  /** The coordinates, in a new address that is sent to the backend. */
  location?: { lat: number | string | null; lng: number | string | null }
  /** The coordinates, in an address that the backend has stored. */
  address_properties?: { lat?: number; lng?: number }
  /** The whole address as one text. */
  full_address?: string
  /** Who receives the order there, if not the shopper. */
  recipient_name?: string
  /** Whether this is the default address in its list: the delivery addresses or the billing addresses. */
  default?: boolean
  /** Whether this delivery address is also the default billing address. */
  default_billing_address?: boolean
}

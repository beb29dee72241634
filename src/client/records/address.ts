/** A shopper's delivery or billing address. */
export interface AddressRecord {
  /** Missing until the address is stored. */
  id?: string
  title?: string
  street_address?: string
  /** The older name of `street_address`. */
  street?: string
  street_number?: string
  apt?: string
  /** A note for the courier. */
  order_note?: string
  city?: string
  state?: string
  zipcode?: string
  country_code?: string
  place_id?: string
  location?: { lat: number | string | null; lng: number | string | null }
  /** The location in the backend's form for stored addresses. */
  address_properties?: { lat?: number; lng?: number }
  full_address?: string
  recipient_name?: string
  /** The default among the delivery addresses, or among the billing addresses. */
  default?: boolean
  /** On a delivery address that is also the default billing address. */
  default_billing_address?: boolean
}

/** A shopper's delivery or billing address. */
export interface AddressRecord {
  /** None until the address is stored. */
  id?: string
  title?: string
  street_address?: string
  /** The older name of `street_address`. */
  street?: string
  street_number?: string
  apt?: string
  /** For whoever brings an order there. */
  order_note?: string
  city?: string
  state?: string
  zipcode?: string
  country_code?: string
  place_id?: string
  location?: { lat: number | string | null; lng: number | string | null }
  /** The same place, as the backend tells it of stored addresses. */
  address_properties?: { lat?: number; lng?: number }
  full_address?: string
  recipient_name?: string
  /** The first choice among the addresses of its kind. */
  default?: boolean
  /** A delivery address that is the billing address as well. */
  default_billing_address?: boolean
}

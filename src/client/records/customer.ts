import type { AddressRecord } from './address'
import type { PaymentMethodRecord, StoredCardRecord } from './payment-method'

/** The signed-in shopper. */
export interface CustomerRecord {
  id: string
  email?: string
  customer_info?: {
    id?: string
    name?: string
    image?: string
    phone_number?: string
    date_of_birth?: string
    addresses?: AddressRecord[]
    billing_addresses?: AddressRecord[]
    default_address?: AddressRecord
    billing_address?: AddressRecord
  }
  credit_cards?: (PaymentMethodRecord | StoredCardRecord)[]
}

/** The answer to every call that signs in, or changes the shopper. */
export interface CustomerAnswer {
  customer_user: CustomerRecord
}

/** What ties a shopper to one store. */
export interface CustomerAtMerchant {
  store_credits?: number
  /** A code for her friends, and the words to send it with. */
  referral_coupon?: { coupon_name?: string; invite_message?: string; [field: string]: unknown }
  /** The store lets this shopper buy wholesale. */
  is_wholesaler?: boolean
}

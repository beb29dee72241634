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

/** The answer to calls that sign a shopper in or change the account. */
export interface CustomerAnswer {
  customer_user: CustomerRecord
}

/** What a shopper has at one store. */
export interface CustomerAtMerchant {
  store_credits?: number
  /** A coupon that the shopper can send to friends, with a text for the message. */
  referral_coupon?: { coupon_name?: string; invite_message?: string; [field: string]: unknown }
  /** Whether the store lets this shopper buy wholesale. */
  is_wholesaler?: boolean
}

import type { AddressRecord } from './address'
import type { LegacyCardRecord, PaymentMethodRecord } from './payment-method'

/** The account of the signed-in shopper. */
export interface CustomerRecord {
  /** The id of the shopper's login. */
  id: string
  email?: string
  /** The shopper's profile, which has an id of its own. */
  customer_info?: {
    id?: string
    name?: string
    image?: string
    phone_number?: string
    date_of_birth?: string
    /** The delivery addresses. */
    addresses?: AddressRecord[]
    /** The addresses that are only for billing. */
    billing_addresses?: AddressRecord[]
    /** The default delivery address. */
    default_address?: AddressRecord
    /** The default billing address. */
    billing_address?: AddressRecord
  }
  /** The shopper's stored cards. Other payment methods, like a gift card balance, aren't in this list. */
  credit_cards?: (PaymentMethodRecord | LegacyCardRecord)[]
}

/** The backend's answer to calls that sign a shopper in or change the account. */
export interface AccountAnswer {
  customer_user: CustomerRecord
}

/** The shopper's credit, coupon and rights at one store. */
export interface CustomerAtMerchant {
  /** Money that the shopper can spend at this store only. */
  store_credits?: number
  /** A coupon that the shopper can send to friends, with a text for the message. */
  referral_coupon?: { coupon_name?: string; invite_message?: string; [field: string]: unknown }
  /** Whether the store lets this shopper buy wholesale. */
  is_wholesaler?: boolean
}

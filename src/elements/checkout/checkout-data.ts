import type { AddressRecord } from '../../client/records/address'
import type { ClubAddonRecord, ClubFulfiller, GiftInfo } from '../../client/records/club'
import type { OfferType } from '../../client/records/search'
import type { KnownCustomer } from '../../models/customer-store'
import type { PaymentMethod } from '../../models/payment-method'

/** All that has been answered so far, by the shopper or for her. */
export interface CheckoutData {
  offer_type?: OfferType
  fulfiller?: ClubFulfiller
  /** The one plan that is chosen. */
  addons?: ClubAddonRecord[]
  /** 0 for a membership until it is canceled. */
  limited_cycles?: number
  eventTickets?: number
  /** What a gift card is worth, in dollars; as it was typed, and perhaps wrong. */
  gift_price?: string

  phone_number?: string
  address?: AddressRecord
  credit_card?: PaymentMethod
  gift_data?: GiftInfo
  customerData?: KnownCustomer
}

/** What belongs to the shopper, and leaves with her. */
export const SHOPPER_ANSWERS: readonly string[] = [
  'phone_number',
  'address',
  'credit_card',
  'gift_data',
]

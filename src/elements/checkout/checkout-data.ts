import type { AddressRecord } from '../../client/records/address'
import type { ClubAddonRecord, ClubFulfiller, GiftInfo } from '../../client/records/club'
import type { OfferType } from '../../client/records/search'
import type { KnownCustomer } from '../../models/customer-store'
import type { PaymentMethod } from '../../models/payment-method'

/**
 * The answers to the questions of a checkout: those of the shopper, the data of the account, and defaults.
 */
export interface CheckoutData {
  offer_type?: OfferType
  /** The store at which a member of a wine club gets the bottles. */
  fulfiller?: ClubFulfiller
  /** The chosen plan, as the only entry. */
  addons?: ClubAddonRecord[]
  /** After how many cycles a membership ends. With 0 it runs until it is canceled. */
  limited_cycles?: number
  eventTickets?: number
  /** The value of a gift card in dollars, as the shopper has typed it. It can be invalid. */
  gift_price?: string

  phone_number?: string
  address?: AddressRecord
  credit_card?: PaymentMethod
  gift_data?: GiftInfo
  customerData?: KnownCustomer
}

/** The answers about the shopper. They are dropped when that shopper signs out. */
export const SHOPPER_ANSWERS: readonly string[] = [
  'phone_number',
  'address',
  'credit_card',
  'gift_data',
]

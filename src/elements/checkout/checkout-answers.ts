import type { AddressRecord } from '../../client/records/address'
import type { ClubAddonRecord, ClubFulfiller, GiftInfo } from '../../client/records/club'
import type { OfferType } from '../../client/records/search'
import type { CustomerOrNull } from '../../models/customer-store'
import type { PaymentMethod } from '../../models/payment-method'

/** The answers to the questions of a checkout: the shopper's choices, data of the account, and defaults. */
export interface CheckoutAnswers {
  /** How the shopper gets the order: by pick-up, delivery or shipping. */
  offer_type?: OfferType
  /** The store at which a member of a wine club gets the bottles. */
  fulfiller?: ClubFulfiller
  /** The chosen plan of a wine club. The backend calls a plan an add-on, and wants a list with one entry. */
  addons?: ClubAddonRecord[]
  /** After how many cycles, like months, a membership ends. With 0 it runs until it is canceled. */
  limited_cycles?: number
  eventTickets?: number
  /** The value of a gift card in dollars, as the shopper has typed it. It can be invalid. */
  gift_price?: string

  phone_number?: string
  address?: AddressRecord
  /** The chosen way to pay: a credit card, or for example a gift card. */
  credit_card?: PaymentMethod
  gift_data?: GiftInfo
  /** The signed-in shopper. They are the recipient of a gift card that they buy for themselves. */
  customerData?: CustomerOrNull
}

/** These answers are dropped when the shopper signs out. */
export const ANSWERS_ABOUT_SHOPPER: readonly string[] = [
  'phone_number',
  'address',
  'credit_card',
  'gift_data',
]

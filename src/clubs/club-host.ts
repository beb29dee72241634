import type { SubscriptionSuccessData } from '../bridge/cart-calls'
import type { ClubRequestData } from '../bridge/widget-calls'
import type { MerchantRecord } from '../client/records/merchant'
import type { OfferType } from '../client/records/search'
import type { ClubModel } from '../models/club-model'
import type { PaymentActions } from '../shopper/checkout/address-and-card-lists'
import type { Customers } from '../shopper/customer-holder'

/** A new membership, as its confirmation shows it. */
export interface NewSubscription {
  /** Nobody after her sees it. */
  customer: { id?: string }
  /** What the store calls its clubs. */
  subscription_name?: string
  club: ClubModel
  /** The last digits of the card. */
  payment_method?: string
  offer_type: OfferType
  /** Both with their tax. */
  delivery_fee: number
  shipping_fee: number
  total_amount: number
}

/** What a member has done last, or a guest wants to do. */
export interface ClubStates {
  wineClubCheckout: Partial<ClubRequestData>
  wineClubConfirmation: { data?: NewSubscription }
  wineClubSubscriptionInfo: Partial<ClubRequestData>
}

/** What the screens of a club ask of the page around them. */
export interface ClubHost {
  readonly customers: Customers
  readonly payments: PaymentActions
  /** Where sales come from, for the store's books. */
  readonly sourceURL: string
  getMerchant(id: string): Promise<MerchantRecord>
  /** Has her data asked for again, when some of it got lost. */
  reloadShopper(): void
  /** Leads on to a club's checkout, or to what its member has of it: guests sign in first. */
  openClub(screen: 'wineClubCheckout' | 'wineClubSubscriptionInfo', club: ClubRequestData): void
  /** Shows the confirmation, and tells whoever has placed this page. */
  showNewMembership(subscription: NewSubscription, sale: SubscriptionSuccessData): void
  /** Back to the shop. */
  continueShopping(): void
}

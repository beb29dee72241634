import type { SubscriptionSuccessData } from '../bridge/cart-calls'
import type { ClubRequestData } from '../bridge/widget-calls'
import type { MerchantRecord } from '../client/records/merchant'
import type { OfferType } from '../client/records/search'
import type { ClubModel } from '../models/club-model'
import type { AnyCustomerService } from '../shopper/base-customer-service'
import type { CardActions } from '../shopper/checkout/address-and-card-lists'

/** A new membership, with everything that its confirmation shows. */
export interface NewSubscription {
  /** The new member. No other shopper may see the confirmation. */
  customer: { id?: string }
  /** What the store calls all its clubs, like "Bottle Club". The name of this club is in `club`. */
  subscription_name?: string
  club: ClubModel
  /** The last digits of the card. */
  payment_method?: string
  /** How the bottles reach the member. */
  offer_type: OfferType
  /** The delivery fee and the shipping fee include their tax. */
  delivery_fee: number
  shipping_fee: number
  total_amount: number
}

/** The screens of one club: its checkout, the confirmation, and the member's subscription. */
export interface ClubScreens {
  wineClubCheckout: Partial<ClubRequestData>
  wineClubConfirmation: { data?: NewSubscription }
  wineClubSubscriptionInfo: Partial<ClubRequestData>
}

/**
 * What a club's screens need from the page that shows them. In the phone app, and in the cart's page on
 * merchants' sites, `ShellState` provides all of this.
 */
export interface ClubHost {
  readonly customerService: AnyCustomerService
  readonly cardActions: CardActions
  /** The address of the page from which the shopper came, for analytics. */
  readonly sourceURL: string
  getMerchant(id: string): Promise<MerchantRecord>
  /** Loads the shopper's data again. To be called if the data may be missing or outdated. */
  reloadShopper(): void
  /**
   * Loads the profile, the addresses and the cards again: the shopper may have deleted the chosen card in another tab
   * or on another device. Resolves with false if the shopper is signed out.
   */
  reloadAccount(): Promise<boolean>
  /** Opens a club's checkout, or the member's subscription. A guest has to sign in first. */
  openClubScreen(
    screen: 'wineClubCheckout' | 'wineClubSubscriptionInfo',
    club: ClubRequestData,
  ): void
  /** Shows the confirmation, and reports the sale to the merchant's page. */
  showNewMembership(subscription: NewSubscription, sale: SubscriptionSuccessData): void
  /** Leads back to the shop. */
  continueShopping(): void
}

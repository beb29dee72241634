import type { ClubAddonRecord, ClubFulfiller } from '../../../client/records/club'
import type { OfferType } from '../../../client/records/search'
import type { PurchaseApi } from '../../../models/purchase/purchase-api'
import type { CheckoutAnswers } from '../checkout-answers'

/**
 * The names of the checkout's steps. Analytics use them, so even the misleading ones can't change: `fulfiller`
 * is the store at which the shopper gets the bottles, `addons` the plan of a wine club, `limited_cycles` the
 * length of a membership, and `credit_card` any way to pay.
 */
export type StepKey =
  | 'offerType'
  | 'fulfiller'
  | 'addons'
  | 'address'
  | 'phone_number'
  | 'limited_cycles'
  | 'gift_data'
  | 'gift_card_price'
  | 'credit_card'

export interface ItemOptions {
  /** The ways to get the order: pick-up, delivery or shipping. */
  offerTypes?: readonly OfferType[]
  /** The stores at which a member of a wine club can get the bottles. */
  fulfillers?: readonly ClubFulfiller[]
  /** The plans of a wine club. Each member has one plan. The backend calls the plans add-ons. */
  plans?: readonly ClubAddonRecord[]
  /** How many cycles a membership can run. If `cycleUnit` is "month", 6 cycles are half a year. */
  membershipLengths?: readonly number[]
  cycleUnit?: string
  /** The lowest and the highest value of a gift card. */
  priceRange?: readonly [least: number, most: number]
  /** Empty if the item is sold out. */
  quantities?: readonly number[]
}

interface ItemSummary {
  title: string
  price?: string
  note?: string
  image?: string
  icon?: string
}

/** `id` identifies the order at the backend. The shopper sees its `number`. */
export interface PlacedOrder {
  id: string
  number?: string
}

/** An item that a checkout sells, with everything that differs between items. */
export interface ItemForSale {
  readonly summary: ItemSummary
  readonly options: ItemOptions
  /** Returns `chosen`, with defaults for missing and invalid answers. Without a default, they are undefined. */
  getValidAnswers(chosen: CheckoutAnswers): CheckoutAnswers
  /** Why the item can't be bought. The text is in three parts, because the name in the middle is bold. */
  readonly whyUnavailable?: readonly [before: string, name: string, after: string]
  readonly purchaseApi: PurchaseApi<object, PlacedOrder>
  /** Turns the shopper's answers into what the `purchaseApi` has to order. */
  toSelection(answers: CheckoutAnswers): object
  /** Loads the item again after a sign-in or sign-out. Only for items that differ for members, like clubs. */
  reload?(): Promise<unknown>
  trackBeginCheckout(): void
  trackPurchase(order: PlacedOrder): void
}

/** What the checkout does differently for tickets, gift cards and clubs. */
export interface CheckoutVariant {
  readonly notFoundText: string
  readonly notFoundAnalyticsText: string
  /** The text of each question, in the order of the steps. */
  getStepQuestions(answers: CheckoutAnswers, options: ItemOptions): Partial<Record<StepKey, string>>
  /**
   * Loads the item. Returns undefined if the store has no item with this id. Throws an error if the backend
   * doesn't answer.
   */
  findItem(merchantId: string, id: string): Promise<ItemForSale | undefined>
}

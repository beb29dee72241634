import type { ClubAddonRecord, ClubFulfiller } from '../../../client/records/club'
import type { OfferType } from '../../../client/records/search'
import type { SalesApi } from '../../../models/purchase/sales-api'
import type { CheckoutData } from '../checkout-data'

/**
 * The questions that a checkout can ask. Analytics know the steps by these names, so they can't change, though
 * some are misleading. `fulfiller` is the store at which the shopper gets the bottles, `addons` the plan of a
 * wine club, `limited_cycles` the length of a membership, and `credit_card` any way to pay.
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

/** What the shopper can choose for an item. */
export interface ItemOptions {
  offerTypes?: readonly OfferType[]
  /** The stores at which a member of a wine club can get the bottles. */
  fulfillers?: readonly ClubFulfiller[]
  plans?: readonly ClubAddonRecord[]
  /** After how many cycles a membership can end. */
  cycleCounts?: readonly number[]
  /** The length of a cycle, like "month". */
  cycleUnit?: string
  /** The lowest and the highest value of a gift card. */
  priceRange?: readonly [least: number, most: number]
  /** The quantities that can be bought. Empty if the item is sold out. */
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

/** An item that is for sale, with everything that its checkout needs. */
export interface ItemForSale {
  readonly summary: ItemSummary
  readonly options: ItemOptions
  /** Returns the chosen answers that are still possible. Replaces the impossible ones by defaults. */
  getValidAnswers(chosen: CheckoutData): CheckoutData
  /** Why the item can't be bought. The text is in three parts, because the name in the middle is bold. */
  readonly unavailableText?: readonly [before: string, name: string, after: string]
  /** Loads the prices and places the order. */
  readonly salesApi: SalesApi<object, PlacedOrder>
  /** What the `salesApi` has to order, according to these answers. */
  toSelection(data: CheckoutData): object
  /** Loads the item again after a sign-in, if it depends on the shopper. */
  reload?(): Promise<unknown>
  trackBeginCheckout(): void
  trackPurchase(order: PlacedOrder): void
}

/** What the checkout does differently for tickets, gift cards and clubs. */
export interface ItemKind {
  /** The text for a page whose item doesn't exist. */
  readonly notFoundText: string
  /** The message to analytics if the item doesn't exist. */
  readonly notFoundAnalyticsText: string
  /** The questions in their order. Until the item has loaded, `options` is empty. */
  getQuestions(data: CheckoutData, options: ItemOptions): Partial<Record<StepKey, string>>
  /**
   * Loads the item. Returns undefined if the store has no item with this id. Throws an error if no answer
   * comes.
   */
  findItem(merchantId: string, id: string): Promise<ItemForSale | undefined>
}

import type { ClubAddonRecord, ClubFulfiller } from '../../../client/records/club'
import type { OfferType } from '../../../client/records/search'
import type { Seller } from '../../../models/purchase/seller'
import type { CheckoutData } from '../checkout-data'

/** The answers that a checkout may ask for, by the names under which analytics know its steps. */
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

/** What can be chosen of a thing. */
export interface Options {
  offerTypes?: readonly OfferType[]
  fulfillers?: readonly ClubFulfiller[]
  plans?: readonly ClubAddonRecord[]
  /** Cycles after which a membership may end. */
  cycles?: readonly number[]
  /** As in "month". */
  cycle?: string
  /** The least and the most that a gift card may be worth. */
  prices?: readonly [least: number, most: number]
  /** How many can be bought; none of what is sold out. */
  quantities?: readonly number[]
}

interface SoldItem {
  title: string
  price?: string
  note?: string
  image?: string
  icon?: string
}

/** `id` finds an order again; the shopper is told its `number`. */
export interface PlacedOrder {
  id: string
  number?: string
}

/** One thing for sale. */
export interface Sale {
  readonly item: SoldItem
  readonly options: Options
  /** What was chosen, as far as it is still there, and what is usual in place of the rest. */
  validAnswers(chosen: CheckoutData): CheckoutData
  /** Why nobody can buy it, in words around its name. */
  readonly closedText?: readonly [before: string, name: string, after: string]
  readonly seller: Seller<object, PlacedOrder>
  /** What is ordered after these answers. */
  wish(data: CheckoutData): object
  /** For what depends on who asks. */
  reload?(): Promise<unknown>
  trackBeginCheckout(): void
  trackPurchase(order: PlacedOrder): void
}

/** Tickets, gift cards or clubs. */
export interface SaleKind {
  /** What a page says that leads to none. */
  readonly missing: string
  /** What analytics hear of it. */
  readonly unknownId: string
  /** What is asked, in its order and in these words. What can be chosen is not known at first. */
  questions(data: CheckoutData, options: Options): Partial<Record<StepKey, string>>
  /** Nothing where the store has none of this id; fails when there is no answer. */
  find(merchantId: string, id: string): Promise<Sale | undefined>
}

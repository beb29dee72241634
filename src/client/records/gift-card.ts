/** A gift card that a store sells: at one price, or for an amount between two. */
export interface GiftCardRecord {
  id: string
  type?: 'fixed_price' | 'price_range'
  price?: number
  min_price?: number
  max_price?: number
  /** What the card is worth to its receiver. */
  credit?: number
  /** Markup. */
  description?: string
}

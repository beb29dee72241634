/** A gift card that a store sells, at a fixed price or for an amount that the shopper chooses. */
export interface GiftCardRecord {
  id: string
  /**
   * For a card of the type "price_range" the shopper chooses an amount between `min_price` and `max_price`.
   */
  type?: 'fixed_price' | 'price_range'
  price?: number
  min_price?: number
  max_price?: number
  /** The amount that the recipient can spend. */
  credit?: number
  /** HTML. */
  description?: string
}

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

  /* Written by this system when the card is bought. */
  item_price?: number
  item_metadata?: { to?: string | null; email?: string | null; notes?: string | null }
}

import type { GiftCardRecord } from '../../../src/client/records/gift-card'

/** The gift cards that shoppers can buy; amounts in dollars. */
export const giftCards: GiftCardRecord[] = [
  {
    id: 'gift-50',
    type: 'fixed_price',
    price: 50,
    credit: 50,
    description: '<p>A very good bottle, or three nice ones.</p>',
  },
  {
    id: 'gift-100',
    type: 'fixed_price',
    price: 100,
    credit: 110,
    description: '<p>Ten dollars on the house until the end of the month.</p>',
  },
  {
    id: 'gift-any',
    type: 'price_range',
    min_price: 25,
    max_price: 500,
    description: '<p>Any amount from $25 to $500.</p>',
  },
  // Two faulty gift cards: one with a script in its description, and one without a description.
  {
    id: 'gift-25',
    type: 'fixed_price',
    price: 25,
    description:
      'For a <i>very</i> small <a href="javascript:alert(1)">birthday</a>.<img src="none.png" onerror="alert(2)">',
  },
  { id: 'gift-large', type: 'price_range', min_price: 500, max_price: 2500 },
]

/** The codes that shoppers can redeem, with their worth in cents. Each code works once. */
export const giftCodes = (): Map<string, number> =>
  new Map([
    ['CHEERS25', 25_00],
    ['CHEERS50', 50_00],
  ])

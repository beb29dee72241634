/** One line of the shop's assortment as a shopkeeper would write it down. */
export interface AssortmentEntry {
  id: string
  name: string
  maker: string
  /** The basic category: it decides the catalogue view, the add-ons and the shape of the bottle. */
  kind: ProductKind
  country?: string
  region?: string
  /** Grape, style or base of a drink, as shoppers filter it. */
  varietal?: string
  about: string
  tags?: string[]
  barcode?: string
  staffPick?: string
  rating?: [average: number, count: number]
  sizes: Size[]
}

export type ProductKind = keyof typeof viewOfKind

export const viewOfKind = {
  red: 'wine',
  white: 'wine',
  rose: 'wine',
  sparkling: 'wine',
  fortified: 'wine',
  bourbon: 'spirits',
  whiskey: 'spirits',
  scotch: 'spirits',
  gin: 'spirits',
  vodka: 'spirits',
  rum: 'spirits',
  tequila: 'spirits',
  mezcal: 'spirits',
  cognac: 'spirits',
  liqueur: 'spirits',
  vermouth: 'spirits',
  beer: 'beer',
  cider: 'beer',
  mixers: 'mixers',
  gift_card: 'gifts',
} as const

export interface Size {
  size: keyof typeof sizes
  vintage?: number
  /** In dollars; 0 is "ask us". */
  price: number
  was?: number
  /** Units in Providence and in Newport; a store that is left out does not sell it. */
  stock: [providence?: number, newport?: number]
  /** The store orders it for the shopper; the text says when it will be there. */
  onOrder?: string
}

export const sizes = {
  '375ml': { quantity: 375, measure: 'ml', unit: 'bottle' },
  '500ml': { quantity: 500, measure: 'ml', unit: 'bottle' },
  '700ml': { quantity: 700, measure: 'ml', unit: 'bottle' },
  '750ml': { quantity: 750, measure: 'ml', unit: 'bottle' },
  '1L': { quantity: 1, measure: 'l', unit: 'bottle' },
  '1.5L': { quantity: 1.5, measure: 'l', unit: 'magnum' },
  '1.75L': { quantity: 1.75, measure: 'l', unit: 'bottle' },
  '4 cans': { pack: '4 PACK', quantity: 16, measure: 'oz', unit: 'can' },
  '6 cans': { pack: '6 PACK', quantity: 12, measure: 'oz', unit: 'can' },
  '12 cans': { pack: '12 PACK', quantity: 12, measure: 'oz', unit: 'can' },
  '6 bottles': { pack: '6 PACK', quantity: 12, measure: 'oz', unit: 'bottle' },
  '4 small bottles': { pack: '4 PACK', quantity: 200, measure: 'ml', unit: 'bottle' },
  card: { unit: 'card' },
} as const

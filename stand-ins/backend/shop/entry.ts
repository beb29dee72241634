/** A product as a shopkeeper enters it, for the stores in Providence and Newport at once. */
export interface AssortmentEntry {
  id: string
  name: string
  maker: string
  /** Decides how the product's picture looks, and which add-ons shoppers can choose, such as gift wrap. */
  category: ProductCategory
  country?: string
  region?: string
  /** The grape, style or base of the drink. Shoppers can filter by it. */
  varietal?: string
  description: string
  tags?: string[]
  barcode?: string
  /** Makes the product a staff pick, and says why somebody at the store likes it. */
  staffComment?: string
  rating?: [average: number, count: number]
  options: OptionEntry[]
}

export type ProductCategory = keyof typeof mainCategoryByCategory

/** In a product's record, the category is in `basic_category`, and the main category in `views`. */
export const mainCategoryByCategory = {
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

/** An option of a product: a size or vintage, with its price and stock. */
export interface OptionEntry {
  size: keyof typeof sizes
  vintage?: number
  /** In dollars; 0 if shoppers have to ask the store for the price. */
  price: number
  /** The price in dollars before a reduction. Missing if the product isn't reduced. */
  regularPrice?: number
  /** Units in Providence and in Newport. A store without a number doesn't sell this option. */
  stockPerStore: [providence?: number, newport?: number]
  /** Says when the product arrives if the store has to order it first. */
  preorderText?: string
}

/** All sizes in which products are sold. `quantity` is the volume of a single bottle or can. */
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

import type { ProductModifier } from '../../../src/client/records/product'
import { percentOf, toCents } from '../money'
import { beersAndMore } from './beers-and-more'
import {
  type AssortmentEntry,
  mainCategoryByCategory,
  type OptionEntry,
  type ProductCategory,
  sizes,
} from './entry'
import { createExtraStores } from './extra-stores'
import { spirits } from './spirits'
import { NEWPORT_ID, PROVIDENCE_ID } from './stores'
import { wines } from './wines'

export interface Product extends Omit<AssortmentEntry, 'options'> {
  /** The main category, such as "wine". */
  mainCategory: string
  /** All options of the product, at each store that sells them. */
  options: ProductOption[]
}

/** A size or vintage of a product at one store. Prices are in cents. */
export interface ProductOption {
  id: string
  storeId: string
  size: OptionEntry['size']
  vintage?: number
  price: number
  /** The price before a reduction. */
  regularPrice?: number
  /** The number of units that the store has left. */
  stock: number
  /** Says when the product arrives if the store has to order it first. */
  preorderText?: string
  /** Gift wrap and engravings, with their fees in dollars. */
  addOns: ProductModifier[]
  /** A shopper who buys at least `quantity` units saves `totalSaving` once, not for each unit. */
  quantityDiscounts: { quantity: number; totalSaving: number }[]
}

export function createProducts(): Product[] {
  const extraStoreIds = createExtraStores().map(({ id }) => id)
  return [...wines, ...spirits, ...beersAndMore].map(({ options, ...entry }, productIndex) => ({
    ...entry,
    mainCategory: mainCategoryByCategory[entry.category],
    options: [
      ...[PROVIDENCE_ID, NEWPORT_ID].flatMap((storeId, index) =>
        options
          .filter(option => option.stockPerStore[index] !== undefined)
          .map(option => createOption(entry, option, storeId, option.stockPerStore[index]!)),
      ),
      // Each store outside Providence and Newport sells two of every three products, with their first option.
      ...extraStoreIds
        .filter((_, storeIndex) => (productIndex + storeIndex) % 3 !== 2)
        .map(storeId => createOption(entry, options[0]!, storeId, 12)),
    ],
  }))
}

/** The last part of an option's id shows its store, as in "vellorotta-barbera-750ml-pvd". */
const storeSuffixes: Record<string, string> = { [PROVIDENCE_ID]: 'pvd', [NEWPORT_ID]: 'npt' }

function createOption(
  entry: Omit<AssortmentEntry, 'options'>,
  { size, vintage, price, regularPrice, preorderText }: OptionEntry,
  storeId: string,
  stock: number,
): ProductOption {
  const atStore = (dollars: number) => priceAt(storeId, entry.category, toCents(dollars))
  return {
    id: `${entry.id}-${size.replaceAll(/[ .]/g, '')}-${storeSuffixes[storeId] ?? storeId.slice(-2)}`,
    storeId,
    size,
    vintage,
    price: atStore(price),
    regularPrice: regularPrice && atStore(regularPrice),
    stock,
    preorderText,
    addOns: addOnsFor(entry.category, size),
    quantityDiscounts: quantityDiscountsFor(entry.category, size, atStore(price)),
  }
}

/**
 * Stores outside Providence charge five percent more, rounded up to end in 99 cents. A gift card costs
 * the same everywhere.
 */
function priceAt(storeId: string, category: ProductCategory, price: number): number {
  if (storeId === PROVIDENCE_ID || category === 'gift_card' || !price) return price
  return Math.ceil((price * 1.05) / 100) * 100 - 1
}

const giftWrap: ProductModifier = { id: 'giftwrap', title: 'Gift wrap', fee: 4 }

const engravings: ProductModifier[] = [
  { id: 'engraving-none', title: 'No engraving', fee: 0, is_default: true },
  { id: 'engraving-birthday', title: 'Happy Birthday', fee: 15 },
  { id: 'engraving-thanks', title: 'Thank You', fee: 15 },
  { id: 'engraving-date', title: "Today's date", fee: 12 },
].map(engraving => ({ ...engraving, selector_id: 'engraving', selector_title: 'Engraving' }))

function addOnsFor(category: ProductCategory, size: OptionEntry['size']): ProductModifier[] {
  const unit = sizes[size].unit
  if ((unit !== 'bottle' && unit !== 'magnum') || category === 'beer' || category === 'mixers')
    return []
  const canBeEngraved = mainCategoryByCategory[category] === 'spirits' || category === 'sparkling'
  return structuredClone(canBeEngraved ? [giftWrap, ...engravings] : [giftWrap])
}

/** Six 750 ml bottles of a wine cost ten percent less, and twelve cost fifteen percent less. */
function quantityDiscountsFor(category: ProductCategory, size: OptionEntry['size'], price: number) {
  if (mainCategoryByCategory[category] !== 'wine' || size !== '750ml') return []
  return [
    { quantity: 6, totalSaving: percentOf(10, price * 6) },
    { quantity: 12, totalSaving: percentOf(15, price * 12) },
  ]
}

/*
 * Checks what a shopper reads about a product: the chosen option and its price, the badges, and
 * the texts for sizes, stock and labels. The products are built in memory with stores "s1", "s2"
 * and so on, so a test can tell from an option's id or price which store it came from. The tables
 * pair one record with the exact text expected for it.
 */
import { expect, test } from 'vitest'
import type { ProductOptionRecord, ProductRecord, SizeAndVintage } from '../client/records/product'
import {
  badgeLabel,
  nameWithOption,
  optionParamsHandlerService,
  productOption,
  productOptions,
} from './option-texts'
import { ProductModel } from './product-model'

const option = (option_id: string, more: Partial<ProductOptionRecord> = {}) => ({
  option_id,
  price: 10,
  ...more,
})
/** Returns a product with its options at each store. The stores' ids are "s1", "s2"… */
const productWithStoreOptions = (...stores: ProductOptionRecord[][]): ProductRecord => ({
  id: 'p1',
  merchants: stores.map((product_options, i) => ({ merchant_id: `s${i + 1}`, product_options })),
})

test('the chosen option is the default one of the chosen store', () => {
  const product = productWithStoreOptions(
    [option('a'), option('b', { default_option: true })],
    [option('c')],
  )
  const model = new ProductModel(product)
  expect([model.option?.option_id, model.price]).toEqual(['b', 10])
  model.setMerchantId('s2')
  expect(model.option?.option_id).toBe('c')
  // An unknown store leaves the option as it was, although no merchant is selected then.
  model.setMerchantId('s9')
  expect([model.option?.option_id, model.getSelectedMerchant()]).toEqual(['c', undefined])
  // An option that the record already carries wins over the store's default, here "b".
  expect(new ProductModel({ ...product, option: option('a') }).option?.option_id).toBe('a')
  expect(new ProductModel({ id: 'p2' }).canAddToCart()).toBe(false)
})

test('badges and the price range are the first store’s, the price is the chosen option’s', () => {
  const badge = { label: 'New', value: 'new' }
  const first = [option('a', { price: 8 }), option('b', { price: 12, staff_pick: true, badge })]
  // These differ from every store's values, so the test fails if the model reads the record's own
  // price or badge.
  const own = { price: 1, badge: 'its own' }
  const product = {
    ...productWithStoreOptions(first, [option('c', { price: 9, original_price: 11 })]),
    ...own,
  }
  const model = new ProductModel({ ...product, merchant_id: 's2' })
  expect(model).toMatchObject({
    price: 9,
    originalPrice: 11,
    priceRange: { lowest: 8, highest: 12 },
    isStaffPick: true,
    hasStaffPickDescription: false,
    badge,
  })
  // A single price makes no range.
  expect(new ProductModel(productWithStoreOptions([option('a')])).priceRange).toBeUndefined()
})

// The columns are the option, its full text and its size alone. A quantity without a measure is
// left out: 750 with no "ml" gives "Bottle" and no size. The free text "Magnum" counts for the
// size but not for the full text.
test.each<[SizeAndVintage | undefined, string, string]>([
  [
    { vintage: 2015, size: { quantity: 750, measure: 'ML', unit: 'bottle' } },
    '2015 750ml Bottle',
    '750ml',
  ],
  [
    { size: { pack: '6 PACK', quantity: 12, measure: 'oz', unit: 'CAN' } },
    '6 pack 12oz Can',
    '6 pack 12oz',
  ],
  [{ size: { quantity: 1.5, measure: 'l' } }, '1.5L', '1.5L'],
  [{ size: { quantity: 750, unit: 'bottle' } }, 'Bottle', 'Size N/A'],
  [{ vintage: 2018 }, '2018', 'Size not available'],
  [{ text: 'Magnum', size: {} }, '', 'Magnum'],
  [undefined, '', 'Size not available'],
])('an option with %j is written %s', (option_params, text, size) => {
  const sized = option('a', { option_params })
  expect(productOption(sized)).toBe(text)
  // The second argument asks for a fallback where the text would be empty.
  expect(productOption(sized, true)).toBe(text || 'Size not available')
  expect(nameWithOption({ name: 'Barolo' }, sized)).toBe(text ? `Barolo - ${text}` : 'Barolo')
  expect(optionParamsHandlerService.getHumanizedSize(sized)).toBe(size)
})

test('several options are written as their number and their common size', () => {
  const bottle = (pack?: number, quantity = 750) =>
    option('a', { option_params: { size: { pack, quantity, measure: 'ml', unit: 'bottle' } } })
  const summary = (...options: ProductOptionRecord[]) =>
    productOptions(productWithStoreOptions(options))
  // The packs differ, but all three are 750ml bottles, so that size is named. With a 375ml bottle
  // among them, just the number remains.
  expect(summary(bottle(), bottle(6), bottle(12))).toBe('3 Options (750ml Bottle)')
  expect(summary(bottle(), bottle(6, 375), option('c'))).toBe('3 Options')
  expect(summary(bottle(), option('c'))).toBe('Size N/A')
  expect(summary(option('a'))).toBe('Size not available')
  // Here the second argument does the reverse of the one in `productOption`: the fallback text is
  // dropped.
  expect(productOptions(productWithStoreOptions([option('a')]), true)).toBe('')
  expect(productOptions({})).toBe('Size N/A')
})

// Preorder details win over a stock of 5. A purchase limit of 0 matters once the stock is 0 too,
// and an unknown stock gives no text rather than "Out of Stock".
test.each<[Partial<ProductOptionRecord>, string]>([
  [{ preorder_details: {}, quantity: 5 }, 'Special Order'],
  [{ quantity: 5, max_purchase_quantity: 0 }, 'Available'],
  [{ quantity: 0 }, 'Out of Stock'],
  [{ quantity: 0, max_purchase_quantity: 0 }, 'Call for Availability'],
  [{}, ''],
])('an option with %j is %s', (stock, status) => {
  expect(optionParamsHandlerService.getAvailabilityStatus(option('a', stock))).toBe(status)
})

test('a badge shows its label, or else its name in up to 15 characters', () => {
  // An empty label counts as missing. The group's label is not cut, though it is longer than 15
  // characters.
  expect(badgeLabel({ label: '', group_label: 'Organic wines of the valley' })).toMatch('valley')
  expect(badgeLabel({ value: 'exactly 15 long' })).toBe('exactly 15 long')
  // The three dots come on top of the 15 characters that are kept.
  expect(badgeLabel({ group_name: 'a name of twenty chr' })).toBe('a name of twent...')
})

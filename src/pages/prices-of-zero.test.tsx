// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { type ComponentChild, render } from 'preact'
import { expect, test, vi } from 'vitest'
import type { MerchantRecord } from '../client/records/merchant'
import type { ProductRecord } from '../client/records/product'
import { OptionPrice } from '../elements/catalogue/option-price'
import { ProductItem } from '../elements/catalogue/product-item'
import { StoreOffer } from '../elements/catalogue/store-offer'
import { ProductModel } from '../models/product-model'
import { ProductRow } from '../products/product-row'
import { SearchSuggestions } from '../store-front/search/search-suggestions'
import '../view/redraw'

/**
 * Gives two stores the same options, one for each price: `createProduct(32.99, 0)` makes option
 * `0` cost 32.99 and option `1` cost 0. Even an option at 0 is in stock and has an original price
 * of 50, which a view could show by mistake.
 */
const createProduct = (...prices: number[]): ProductRecord => ({
  id: 'malt',
  name: 'Malt',
  merchants: ['harbour', 'hill'].map(merchant_id => ({
    merchant_id,
    product_options: prices.map((price, index) => ({
      option_id: `${index}`,
      price,
      original_price: 50,
      quantity: 5,
    })),
  })),
})
const store = (id: string) => ({ id, name: `Store ${id}` }) as MerchantRecord

/**
 * Pairs the name in the test's title with a function that draws the view. The option's price draws
 * only the first option of the first store, so the order of the prices matters there.
 */
const VIEWS: [string, (product: ProductRecord) => ComponentChild][] = [
  ['a tile', product => <ProductItem product={product} />],
  ['a row', product => <ProductRow product={product} />],
  [
    'an option’s price',
    ({ merchants }) => <OptionPrice option={merchants![0]!.product_options![0]} />,
  ],
  [
    'a suggestion',
    product => (
      <SearchSuggestions
        preview={{ searchedText: 'malt', results: { products: [product], keywords: [] } } as never}
        onKeywordClick={vi.fn()}
        onProductClick={vi.fn()}
      />
    ),
  ],
  [
    'an offer',
    product => (
      <StoreOffer
        product={new ProductModel(product)}
        address="1 Quay St"
        merchant={store('harbour')}
        availableMerchants={['harbour', 'hill'].map(id => ({ merchant: store(id) }))}
        onStoreChosen={vi.fn()}
        onAddressChosen={vi.fn()}
      />
    ),
  ],
]

test.each(VIEWS)('%s shows no price for what isn’t sold online', (_, view) => {
  // Reads the HTML straight after the first render, so later updates don't count, then renders
  // `null` to unmount the view before the next one.
  const htmlFor = (...prices: number[]) => {
    const parent = document.createElement('div')
    render(view(createProduct(...prices)), parent)
    const { innerHTML } = parent
    render(null, parent)
    return innerHTML
  }
  // The placeholder is for the prices of a delivery, which are about to load.
  expect(htmlFor(0)).not.toMatch(/\$|pm-skeleton/)
  // The price for sale comes first, because the view of a single option sees only that one. With
  // `0, 32.99` it would get the option at 0, and `$32.99` would be missing.
  const withOneForSale = htmlFor(32.99, 0)
  expect(withOneForSale).toContain('$32.99')
  expect(withOneForSale).not.toContain('$0.00')
})

// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { beforeEach, expect, test, vi } from 'vitest'
import { register } from '../bridge/remote-function'
import type { MerchantRecord } from '../client/records/merchant'
import type { ProductMerchantEntry } from '../client/records/product'
import { CheckStoreAvailabilityWidget } from './check-store-availability-widget'

const product = { id: '12', name: 'Rioja', option: { option_id: 'a' } }
/** The page is for store 0. Each other store is a tenth of a degree further north than the one before. */
const merchants = Array.from({ length: 8 }, (_, index) => ({
  id: `${index}`,
  address: { location: { coordinates: [-71, 41 + index / 10] } },
})) as MerchantRecord[]

/**
 * The coordinates follow the same formula as `merchants`, longitude first, so store 3 is at
 * latitude 41.3 in both.
 */
const storeWithProduct = (
  storeIndex: number,
  quantity?: number,
  option_id = 'a',
): ProductMerchantEntry => ({
  merchant_id: `${storeIndex}`,
  merchant_name: `Store ${storeIndex}`,
  coordinates: [-71, 41 + storeIndex / 10],
  product_options: [{ option_id, quantity, price: 9.5 }],
})

/**
 * Puts the backend's answer into a global variable of the page, which the widget reads before it asks the
 * backend. Merchants' own servers can do the same.
 */
function answerWith(stores?: ProductMerchantEntry[]) {
  // The storage key contains this object as text, so the order of its two properties counts. The
  // ids include the page's own store.
  const question = { 'ids[]': '12', merchant_ids: merchants.map(({ id }) => id) }
  // Replaces the whole storage, so no answer from an earlier test remains. Without `stores`, the
  // list of products is empty.
  window.pellmoraWidgetAPIResourceStorage = {
    [`products/search.json|${JSON.stringify(question)}`]: {
      products: stores ? [{ product: { id: '12', merchants: stores } }] : [],
    },
  }
}

/**
 * The rows share one id, so `querySelectorAll` is needed to get more than the first.
 */
const rows = () =>
  [...document.querySelectorAll('#pm-result-unit')].map(row => row.textContent?.trim())

beforeEach(() => document.body.replaceChildren())

test('the five nearest other stores that have the option are listed, with price and stock', async () => {
  // The stores come unsorted. Store 0 is the page's own and store 7 is only the sixth nearest of
  // the others, so neither may be listed. The index picks the quantity: 13 for store 1, 12 for
  // store 2, none for store 3.
  answerWith(
    [7, 5, 0, 4, 2, 3, 1].map(index =>
      storeWithProduct(index, [0, 13, 12, undefined, 1, 1, 1, 1][index]),
    ),
  )
  const onChange = vi.fn()
  const ask = () =>
    new CheckStoreAvailabilityWidget(product, '0', merchants).checkAvailability(onChange)
  // Two widgets ask at the same moment. `rows` searches the whole document, so two lists left in
  // it would give ten rows.
  await Promise.all([ask(), ask()])
  // A stock of 13 shows as "12+", 12 as "12", and a missing quantity as 0. The texts run together
  // because `textContent` puts nothing between elements.
  expect(rows()).toEqual([
    'Store 1:$9.506.91 mi12+ left',
    'Store 2:$9.5013.82 mi12 left',
    'Store 3:$9.5020.73 mi0 left',
    'Store 4:$9.5027.64 mi1 left',
    'Store 5:$9.5034.55 mi1 left',
  ])
  document.querySelector<HTMLElement>('#pm-result-unit')?.click()
  expect(onChange).toHaveBeenCalledWith({
    product,
    merchant: merchants[1],
    option: storeWithProduct(1, 13).product_options?.[0],
  })
  // The dialog is still open after the choice above, because this `onChange` is a mock and closes
  // nothing.
  document.querySelector<HTMLElement>('.pellmora-product-availability')?.click()
  expect(document.querySelector('dialog')).not.toBeNull()
  document.querySelector<HTMLElement>('.pellmora-product-availability-wrapper')?.click()
  expect(document.querySelector('dialog')).toBeNull()
})

test.each([
  ['no other store has it', '0', [storeWithProduct(0, 5)]],
  ['others have another size', '0', [storeWithProduct(1, 5, 'b')]],
  [
    'other stores have no list of sizes',
    '0',
    [{ ...storeWithProduct(1), product_options: null as never }],
  ],
  ['the backend doesn’t know the product', '0', undefined],
  ['the location of this store is unknown', '99', [storeWithProduct(1, 5)]],
])('a message says that no store has the option when %s', async (_, merchantId, stores) => {
  answerWith(stores)
  await new CheckStoreAvailabilityWidget(product, merchantId, merchants).checkAvailability(() => {})
  expect(document.getElementById('pm-content-section')?.textContent).toContain(
    'not available in any of our other locations',
  )
})

test('after a failed request, a button to try again shows instead of “not available”', async () => {
  window.pellmoraWidgetAPIResourceStorage = {}
  let answer: object = { result: 1 }
  // The handler reads `answer` at each call, so the second attempt gets the value that is assigned
  // further down.
  register('retrieveSourceContent', async () => answer as never)
  void new CheckStoreAvailabilityWidget(product, '0', merchants).checkAvailability(() => {})
  const again = await vi.waitFor(() => {
    const button = document.querySelector<HTMLElement>('#pellmora-absent button')
    expect(button).not.toBeNull()
    return button!
  })
  expect(document.body.textContent).not.toContain('not available')
  answer = {
    result: 0,
    data: { products: [{ product: { id: '12', merchants: [storeWithProduct(1, 5)] } }] },
  }
  again.click()
  await vi.waitFor(() => expect(rows()).toHaveLength(1))
})

test('a dialog that is closed before its code has loaded stays closed', async () => {
  answerWith([storeWithProduct(1, 5)])
  const widget = new CheckStoreAvailabilityWidget(product, '0', merchants)
  const opening = widget.checkAvailability(() => {})
  // `checkAvailability` puts its empty dialog into the page before its first `await`, so `close`
  // already finds it here. The later check of `isConnected` then keeps the list from opening.
  widget.close()
  await opening
  expect(document.querySelector('dialog')).toBeNull()
})

test('the dialog also finds its style sheet in the phone app', async () => {
  // From this path, a relative address of the sheet would lead into `/phone/styles/`.
  history.replaceState(null, '', '/phone/')
  void new CheckStoreAvailabilityWidget(product, '0', merchants).checkAvailability(() => {})
  await vi.waitFor(() => expect(document.querySelector('dialog[open]')).not.toBeNull())
  const sheets = [...document.querySelectorAll<HTMLLinkElement>('link[rel="stylesheet"]')]
  // Sheets of earlier tests may still be in the head, as `beforeEach` empties only the body. So
  // the last one counts.
  expect(sheets.at(-1)?.href).toBe(`${location.origin}/styles/store_availability.css`)
})

/*
 * Checks how found products are regrouped by store. One call of createStoreRows supplies two
 * checks: which products each row holds, and which actions the second row carries. The input has
 * one product that two stores sell and one that a single store sells.
 */
import { expect, test } from 'vitest'
import { createStoreRows } from './create-store-rows'

const createStoreEntry = (merchant_id: string) => ({
  merchant_id,
  merchant_name: `Store ${merchant_id}`,
})

test('each store has a row with the products that it sells', () => {
  const { containers } = createStoreRows(
    [
      { id: 'barolo', merchants: [createStoreEntry('b'), createStoreEntry('a')] },
      { id: 'rioja', merchants: [createStoreEntry('a')] },
    ],
    'red',
  )
  // Keeps only the title and the fields that depend on the store, so sizes and spacing can change
  // without breaking the test.
  const rows = containers!.map(({ params, nodes }) => [
    params?.title,
    nodes!.map(({ params: { product } }) => [
      product!.id,
      product!.merchant_id,
      product!.merchants,
    ]),
  ])
  // Store b comes first because barolo lists it first. Barolo appears in both rows, each time with
  // one merchant.
  expect(rows).toEqual([
    ['Store b', [['barolo', 'b', [createStoreEntry('b')]]]],
    [
      'Store a',
      [
        ['barolo', 'a', [createStoreEntry('a')]],
        ['rioja', 'a', [createStoreEntry('a')]],
      ],
    ],
  ])
  expect(containers![1]!.params!.actions).toEqual([
    { type: 'changeMerchant', params: { merchant_id: 'a' } },
    { type: 'openProductSearch', params: { text: 'red' } },
  ])
})

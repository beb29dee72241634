/*
 * Checks that productsByStore groups found products by store. Both products are sold by store a
 * and only barolo by store b, so a shared product and a row with several products are covered by
 * one call.
 */
import { expect, test } from 'vitest'
import { productsByStore } from './products-by-store'

const at = (merchant_id: string) => ({ merchant_id, merchant_name: `Store ${merchant_id}` })

test('each store has a row of its products, with only its own sizes', () => {
  const { containers } = productsByStore(
    [
      { id: 'barolo', merchants: [at('b'), at('a')] },
      { id: 'rioja', merchants: [at('a')] },
    ],
    'red',
  )
  // Reduces each row to its title and the product fields that differ between stores.
  const rows = containers!.map(({ params, nodes }) => [
    params?.title,
    nodes!.map(({ params: { product } }) => [
      product!.id,
      product!.merchant_id,
      product!.merchants,
    ]),
  ])
  expect(rows).toEqual([
    ['Store b', [['barolo', 'b', [at('b')]]]],
    [
      'Store a',
      [
        ['barolo', 'a', [at('a')]],
        ['rioja', 'a', [at('a')]],
      ],
    ],
  ])
  // Index 1 is Store a: its actions must name that store and carry the searched text.
  expect(containers![1]!.params!.actions).toEqual([
    { type: 'changeMerchant', params: { merchant_id: 'a' } },
    { type: 'openProductSearch', params: { text: 'red' } },
  ])
})

/*
 * Checks which picture a product without a photo gets, from its unit first, then its categories
 * and views.
 */
import { expect, test } from 'vitest'
import { placeholderClass } from './placeholder-class'

/** Returns the `merchants` of a product that one store sells in these units, like "Can". */
const storesSellingIn = (...units: string[]) => [
  {
    product_options: units.map((unit, i) => ({
      option_id: String(i),
      option_params: { size: { unit } },
    })),
  },
]

// Blank units are skipped and others trimmed, but case counts: "Can" is no picture, so "red" wins.
// A category that isn't a list is ignored.
test.each([
  [{ merchants: storesSellingIn(' ', ' keg'), basic_category: ['beer'] }, 'keg'],
  [{ merchants: storesSellingIn('Can'), basic_category: ['red'], views: ['wine'] }, 'red'],
  [{ basic_category: ['champagne'], views: ['wine'] }, 'wine'],
  [{ basic_category: ['soft_drinks'] }, 'soft-drinks'],
  [{ basic_category: 'red' as never, views: ['gifts'] }, 'product'],
  [{}, 'product'],
])('%j gets the placeholder picture %s', (product, kind) => {
  expect(placeholderClass(product)).toBe(`default-${kind}-image`)
})

// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../stand-ins/backend/backend'
import { startTestBackend } from '../../stand-ins/start-test-backend'
import type { ProductRecord } from '../client/records/product'
import { messages } from '../common/message-service'
import { isFavorite } from '../models/favorites'
import { mount } from '../view/redraw'
import { getBadgeAndStaffPick } from './get-badge-and-staff-pick'
import { ProductRow } from './product-row'
import { toggleFavorite } from './toggle-favorite'

let backend: Backend
// Each test gets its own backend, so a refusal that one test sets up can't affect the next.
beforeEach(async () => {
  backend = await startTestBackend()
})
afterEach(() => backend.close())

/**
 * Makes one option per argument, with its position as id. For `undefined` the field `quantity` is
 * left out, whereas `null` stays in the record, because the row treats the two differently.
 */
const createProductWithStock = (...quantities: (number | null | undefined)[]): ProductRecord => ({
  id: 'barolo',
  merchants: [
    {
      merchant_id: '1',
      product_options: quantities.map((quantity, index) => ({
        option_id: String(index),
        price: 20,
        ...(quantity !== undefined && { quantity: quantity as number }),
      })),
    },
  ],
})

// In the third case `null` counts as 0 bottles and a missing quantity as 1, so option '1' wins.
// When all are sold out, the first option is chosen.
test.each([
  { quantities: [0, 5, 3], chosen: '1' },
  { quantities: [0, 0], chosen: '0' },
  { quantities: [null, undefined], chosen: '1' },
  { quantities: [], chosen: undefined },
])(
  'of options with $quantities bottles in stock, $chosen is chosen at first',
  ({ quantities, chosen }) => {
    const product = createProductWithStock(...quantities)
    const unmount = mount(() => <ProductRow product={product} />, document.body)
    expect(product.option?.option_id).toBe(chosen)
    expect(document.body.textContent).toContain('Add to Cart')
    unmount()
  },
)

test('a row leaves out empty prices and properties', () => {
  const product = createProductWithStock(1)
  // With no price, neither a dollar sign nor the dot that separates price and option text may
  // remain.
  Object.assign(product.merchants![0]!.product_options![0]!, { price: null, original_price: 30 })
  Object.assign(product, { additional_properties: { brand: 'Cascina', country: null, region: '' } })
  const unmount = mount(() => <ProductRow product={product} />, document.body)
  expect(document.querySelector('.pm-note')?.textContent).toBe('brand: Cascina')
  expect(document.querySelector('.product-row-buy')?.textContent).not.toMatch(/\$|·/)
  unmount()
})

test('a discount on one option is not shown for another', () => {
  const product = createProductWithStock(1, 1)
  const [magnum, bottle] = product.merchants![0]!.product_options!
  magnum!.badge = { value: '20% off' }
  expect(getBadgeAndStaffPick({ ...product, option: bottle }).badge).toBeUndefined()
  expect(getBadgeAndStaffPick({ ...product, option: magnum }).badge).toBe(magnum!.badge)
  // No option is chosen in this record, so the first badge among all options counts.
  expect(getBadgeAndStaffPick(product).badge).toBe(magnum!.badge)
})

test('a favorite that the backend refuses disappears from all lists', async () => {
  const showError = vi.spyOn(messages(), 'failure').mockReturnValue(undefined)
  backend.faults.refuse('favorites.addFavorite', { result: 2, description: 'Sign in first.' })
  const product = createProductWithStock(1)
  // The second call starts before the first has finished. It must not take the heart away again,
  // as the next check shows.
  const [first, second] = [toggleFavorite(product), toggleFavorite(product)]
  // A separate record with the same id: the heart must not depend on which object a list holds.
  const before = createProductWithStock(1)
  expect([product, before].map(isFavorite)).toEqual([true, true])
  await Promise.all([first, second])
  expect([product, before].map(isFavorite)).toEqual([false, false])
  // Two calls, but the shopper sees a single message.
  expect(showError).toHaveBeenCalledOnce()
  // A product without `merchants` also ends in a message, not in a rejected promise.
  await toggleFavorite({ id: 'nowhere' })
  expect(showError).toHaveBeenCalledTimes(2)
})

/*
 * Checks that `joinRepeatedCalls` shares one run between simultaneous calls, and that a failure is
 * shared as well.
 */
import { expect, test, vi } from 'vitest'
import { joinRepeatedCalls } from './join-repeated-calls'

test('a button that is tapped twice orders only once', async () => {
  const placeOrder = vi.fn(async (cart: string) => {
    if (cart === 'empty') throw new Error('Please add products to the cart')
    return `ordered ${cart}`
  })
  const order = joinRepeatedCalls(placeOrder)
  await expect(Promise.allSettled([order('empty'), order('empty')])).resolves.toMatchObject([
    { status: 'rejected' },
    { status: 'rejected' },
  ])
  expect(await Promise.all([order('wine'), order('wine')])).toEqual([
    'ordered wine',
    'ordered wine',
  ])
  // Four calls make two runs, one for each pair. The second run also shows that the rejection has
  // cleared the pending call.
  expect(placeOrder).toHaveBeenCalledTimes(2)
})

/*
 * Runs failures of several kinds through `logIfBug` and checks what reaches the console and the
 * `onBug` listeners. A second test does the same for a promise handed to `inBackground`.
 */
import { expect, test, vi } from 'vitest'
import { logIfBug, onBug } from './bugs'
import { inBackground } from './in-background'

const shopperName = 'June Smith'
const nobody = undefined as unknown as { name: string }

test.each<[string, () => unknown, string | undefined]>([
  ['a bug', () => nobody.name, "TypeError: Cannot read properties of undefined (reading 'name')"],
  ['a bug whose message quotes a shopper', () => JSON.parse(shopperName), 'SyntaxError'],
  ['a text for the shopper', () => Promise.reject(new Error('Sold out.')), undefined],
  ['a refusal', () => Promise.reject({ result: 8, description: 'Sold out.' }), undefined],
  ['a lost request', () => Promise.reject(new TypeError('Failed to fetch')), undefined],
])('only bugs are logged, without personal data: %s', async (_, work, title) => {
  const logged = vi.spyOn(console, 'error').mockReturnValue()
  const reported: string[] = []
  onBug(bug => reported.push(bug))
  // Starting the work inside `then` turns a synchronous throw into a rejection too. `Object`
  // returns a failure that is an object unchanged, so its identity is kept.
  const failure = (await Promise.resolve().then(work).catch(Object)) as Error
  // Only the first of these places may be reported: the second has a query, which holds the
  // shopper's name.
  failure.stack += `
    at Cart.add (https://widgets.example/scripts/cart.js:7:243)
    at https://shop.example/?email=${shopperName}:2:1`
  logIfBug(failure)
  // The same object again must add no second report.
  logIfBug(failure)
  const place = 'Cart.add (https://widgets.example/scripts/cart.js:7:243'
  expect(reported).toEqual(title ? [`${title}\n${place}`] : [])
  expect(logged).toHaveBeenCalledTimes(reported.length)
  logged.mockRestore()
})

test('a bug in work that nobody waits for is logged', async () => {
  const logged = vi.spyOn(console, 'error').mockReturnValue()
  // `inBackground` attaches its own handler before this one, so the bug is logged by the time the
  // rejection gets here.
  await expect(inBackground(Promise.reject(new TypeError('x is not defined')))).rejects.toThrow()
  expect(logged).toHaveBeenCalledOnce()
  logged.mockRestore()
})

// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../stand-ins/backend/backend'
import { PROVIDENCE_ID } from '../../../stand-ins/backend/shop/stores'
import type { Customer } from '../../../stand-ins/backend/state/customer'
import { addShopperJune, JUNES_EMAIL } from '../../../stand-ins/known-shopper'
import { addPastOrders } from '../../../stand-ins/past-orders'
import { SHOPPER_JUNE } from '../../../stand-ins/shoppers'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import type { CartAction } from '../../bridge/cart-calls'
import { call, register } from '../../bridge/remote-function'
import { orvix } from '../../client/orvix'
import type { HistoryOrderRecord } from '../../client/records/order'
import type { ProductRecord } from '../../client/records/product'
import { reportReopening } from '../../tools/reopenings'
import { mount } from '../../view/redraw'
import { buyOrder, selectBoughtOption } from './buy-again'
import { OrderHistory } from './order-history'

/**
 * beforeEach assigns both anew, so orders that a test clears or faults that it sets do not carry
 * over to the next test.
 */
let backend: Backend
let june: Customer
let unmount = () => {}
/**
 * These two lists live as long as the file and are not emptied between tests. Only the last test
 * puts a product into the cart, so its exact comparison of the recorded actions relies on no
 * earlier test having bought anything.
 */
const cartActions: CartAction[] = []
const productsInCart: ProductRecord[] = []
// Plays the cart's part. A question for the content is answered but not recorded, so cartActions
// holds nothing but the actions that would change the cart.
register('Cart_dispatchAction', async action => {
  if (action.action_name === 'GET_CART_CONTENT') return { products: productsInCart }
  cartActions.push(action)
})

beforeEach(async () => {
  backend = await startTestBackend()
  june = addShopperJune(backend)
  addPastOrders(backend, june)
})
afterEach(() => {
  unmount()
  backend.close()
})

const getPageText = () => document.body.textContent
const waitForText = (text: string) => vi.waitFor(() => expect(getPageText()).toContain(text))
/**
 * The text must match exactly. If there is no such button, the result is undefined despite the
 * "!", and the click on it throws.
 */
const findButton = (name: string) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent === name)!
const signIn = () => orvix().signIn.with.emailPass(JUNES_EMAIL, SHOPPER_JUNE.password)
/**
 * Keeps the function that removes the view, so that afterEach can clean up the page even when an
 * expectation has failed.
 */
const openOrderHistory = () => {
  const view = () => (
    <OrderHistory merchantId={PROVIDENCE_ID} onGoShopping={() => {}} onGoToLogin={() => {}} />
  )
  unmount = mount(view, document.body)
}

test('past orders show until the shopper signs out', async () => {
  await signIn()
  // The refusal leaves `orders` undefined and puts the description into `failure`, so that
  // render() gets as far as NotLoaded.
  backend.faults.refuse('getOrderHistory', { result: 2, description: 'We are counting bottles.' })
  openOrderHistory()
  await waitForText('We are counting bottles.')
  backend.faults.heal()
  findButton('Try again').click()
  await waitForText('Order Number #TF1001')
  expect(getPageText()).toContain('Tracking Number: TF4711, TF4712')
  // A smaller index means further up the page. Sorting the numbers as text, newest first, would
  // put 999 above 1000.
  expect(getPageText()!.indexOf('#TF1000')).toBeLessThan(getPageText()!.indexOf('#TF999'))

  // Another window says that June is signed in, as this page knows already. Then it says that nobody is signed
  // in. Neither message causes a request.
  const requestCount = backend.requests.length
  // The id equals the one that load() has stored, so the watcher returns before it loads anything.
  void call('Customer_CustomerChanged', { id: june.id } as never)
  void call('Customer_CustomerChanged', null)
  await waitForText('You Must Log In First')
  expect(getPageText()).not.toContain('#TF')
  expect(backend.requests).toHaveLength(requestCount)

  // The page knows by now that nobody is signed in, and shows this without a request.
  unmount()
  // This mounts a new PastOrders with no memory of the shopper. It finds the null in the customer
  // store, which differs from undefined, and therefore doesn't ask the backend.
  openOrderHistory()
  await waitForText('You Must Log In First')
})

test('a shopper who has just ordered never reads that there are no orders', async () => {
  june.orders.clear()
  await signIn()
  openOrderHistory()
  void call('Customer_CustomerChanged', { id: june.id } as never)
  await waitForText("You didn't purchase anything yet")
  addPastOrders(backend, june)
  // Holds the answer back, because the state under test exists only between the request and its
  // answer.
  const answer = backend.faults.holdAnswers('getOrderHistory')
  // The empty list has no results, so reload() takes the path through load(), which drops the list
  // at once. A refresh would leave "no orders" on the screen until the answer came.
  reportReopening()
  await answer.waitForRequests()
  await vi.waitFor(() => expect(getPageText()).not.toContain('purchase anything'))
  answer.releaseAll()
  await waitForText('Order Number #TF1001')
})

test('the next shopper does not see the last one’s orders while their own load', async () => {
  await signIn()
  openOrderHistory()
  void call('Customer_CustomerChanged', { id: june.id } as never)
  await waitForText('#TF1001')
  const answer = backend.faults.holdAnswers('getOrderHistory')
  // An id other than June's makes the watcher call load(), which clears the orders before it sends
  // any request.
  void call('Customer_CustomerChanged', { id: 'ada' } as never)
  await answer.waitForRequests()
  await vi.waitFor(() => expect(getPageText()).not.toContain('#TF'))
  answer.releaseAll()
})

/**
 * Without a quantity the stock is unknown, which is not the same as 0, sold out.
 */
const createOption = (option_id: string, quantity?: number, price = 20) => ({
  option_id,
  quantity,
  price,
  merchant_id: PROVIDENCE_ID,
})

function createBottle(
  name: string,
  product_options: ReturnType<typeof createOption>[],
  bought?: string,
): ProductRecord {
  // A `bought` that matches no option, like "dropped", leaves this list empty, so the product
  // doesn't say which option was bought.
  const options = product_options.filter(({ option_id }) => option_id === bought)
  const merchants = [{ merchant_id: PROVIDENCE_ID, product_options }]
  return { id: name, name, merchants, options }
}

// Each row holds the title, the options, the bought id and the expected id. The bought option wins
// even at quantity 0. Otherwise the first option not known to be sold out is taken: with small at
// 0 and magnum at 3, that is magnum. If all are at 0, the first one stays.
test.each([
  ['that was bought', [createOption('small', 3), createOption('magnum', 3)], 'magnum', 'magnum'],
  [
    'that was bought, sold out',
    [createOption('small', 3), createOption('magnum', 0)],
    'magnum',
    'magnum',
  ],
  [
    'in stock, if the bought one is unknown',
    [createOption('small', 0), createOption('magnum', 3)],
    undefined,
    'magnum',
  ],
  [
    'whose stock is unknown, if it is the first',
    [createOption('small'), createOption('magnum', 3)],
    '',
    'small',
  ],
  [
    'first in the list, if all are sold out',
    [createOption('small', 0), createOption('magnum', 0)],
    'dropped',
    'small',
  ],
])('"Buy Again" chooses the option %s', (_, options, bought, offered) => {
  const product = createBottle('Barolo', options, bought)
  selectBoughtOption(product)
  expect(product.option?.option_id).toBe(offered)
})

test('"Buy Again" skips products that are in the cart already or that the store can’t sell', async () => {
  const products = [
    createBottle('Barolo', [createOption('a', 3)]),
    createBottle('Rosé', [createOption('b', 3)]),
    createBottle('Rum <dark> & old', [createOption('c', 0)]),
    createBottle('Not for sale', [createOption('d', 3, 0)]),
    createBottle('Dropped', []),
    createBottle('Of unknown stock', [createOption('e')]),
  ]
  // PastOrders does the same to each product when orders load, so buyOrder gets the products as it
  // would on the page.
  for (const product of products) selectBoughtOption(product)
  productsInCart.push({ ...products[0]!, quantity: 2 })
  const lines = products.map(product => ({ product, quantity: 6 }))
  buyOrder({ id: '1', single_product_orders: [...lines, { product: null }] } as HistoryOrderRecord)
  // One bottle goes into the cart, although each line of the past order says 6.
  const bought = { product: expect.objectContaining({ name: 'Rosé' }), quantity: 1 }
  await vi.waitFor(() => expect(cartActions.map(one => one.action_params)).toEqual([bought]))
  // If the name were inserted as HTML, "<dark>" would become a tag and be lacking in the page's
  // text.
  await waitForText('Sorry, the following products are unavailable: Rum <dark> & old')
  expect(getPageText()).toMatch(
    /Not for sale.*Dropped.*Of unknown stock.*One that is no longer sold/,
  )
})

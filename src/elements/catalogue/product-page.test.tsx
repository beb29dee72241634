// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { call, register } from '../../bridge/remote-function'
import type { BackendRequest } from '../../bridge/remote-functions'
import { readAnswer } from '../../client/read-answer'
import { customerStore } from '../../models/customer-store'
import { inBackground } from '../../tools/in-background'
import { mount } from '../../view/redraw'
import { checkedElementSpec, defineElement } from '../define-element'
import { AddressWithChangeButton } from './address-with-change-button'
import { BestStoreOffer } from './best-store-offer'
import { DeliveryPrices } from './delivery-prices'
import { ProductStartingPrice } from './product-starting-price'
import { CustomerReviewsSection } from './reviews'

/**
 * The one backend of all tests here. Unless a test scripts other answers, a request succeeds with
 * empty data.
 */
const backend = vi.fn((_: BackendRequest): unknown => ({ result: 0, data: {} }))
const CHOSEN_PLACE = {
  formatted_address: '1 Pier Road',
  geometry: { location: { lat: 1, lng: 1 } },
}
// Vitest moves this call above the imports, so the factory runs before `CHOSEN_PLACE` has a value.
// That works because the constant is read only when `askForAddress` is called.
vi.mock('./address-dialog', () => ({ askForAddress: async () => CHOSEN_PLACE }))
/**
 * Reports a customer over the bridge, or a sign-out with null. Nothing waits for the call, so the
 * tests poll for its effect.
 */
const setSignedInCustomer = (customer: object | null) =>
  inBackground(call('Customer_CustomerChanged', customer as never))
// The handler is async, so an error that `backend` throws reaches the caller as a rejected
// promise.
register('SDK_doJSON', async request => backend(request) as never)
/**
 * Not emptied between tests: an address that one test stores is still there in the next, unless
 * that test sets or deletes it.
 */
const storage = new Map<string, string>()
// An action other than `store` only reads. A missing key gives null, and values come back as
// strings.
register('Storage_dispatchAction', async ({ action_name, action_params }) => {
  if (action_name === 'store') storage.set(action_params.key, String(action_params.value))
  return storage.get(action_params.key) ?? null
})

let unmount = () => {}
beforeEach(() => {
  customerStore()
  // Drops the scripted answers and the recorded calls of the test before, which would otherwise
  // count in the next one.
  backend.mockReset()
})
// The arrow function reads `unmount` when the test ends. Passing `unmount` itself would register
// the empty function from above.
afterEach(() => unmount())

test.each([
  ['has none for the address', { result: 0, data: [] }],
  ['refuses to list them', { result: 8, description: 'Closed' }],
])('no offers show if a store %s', async (_, answer) => {
  backend.mockReturnValueOnce(answer)
  const view = () => <DeliveryPrices productId="p" optionId="o" merchantId="m" address="Here" />
  unmount = mount(view, document.body)
  // Checked without polling, because the placeholder shows only until the answer arrives.
  expect(document.querySelector('.pm-skeleton')).not.toBeNull()
  // An entirely empty body means that the placeholder is gone and that no error message took its
  // place.
  await expect.poll(() => document.body.innerHTML).toBe('')
})

test('only a shopper who has signed in can write a review', async () => {
  const product = { id: 'p', merchants: [{ merchant_id: 'm' }] }
  unmount = mount(() => <CustomerReviewsSection product={product} />, document.body)
  const opener = () => document.querySelector<HTMLButtonElement>('[aria-expanded]')
  setSignedInCustomer(null)
  // A missing button gives undefined, so this waits for a button that exists and is disabled.
  await expect.poll(() => opener()?.disabled).toBe(true)
  setSignedInCustomer({ id: 'june' })
  await expect.poll(() => opener()?.disabled).toBe(false)
  opener()?.click()
  await expect.poll(() => document.querySelector('form')).not.toBeNull()
  document.querySelector('form')?.requestSubmit()
  await expect.poll(() => document.querySelector('form')).toBeNull()
  // Shortens each request to its method and the last part of its URL, like "POST
  // customer_review.json".
  const sent = () =>
    backend.mock.calls.map(([{ method, url }]) => `${method} ${url.split('/').pop()}`)
  // The reviews load, the new review is sent, and the reviews load again. Only the last three
  // requests count, so earlier ones don't matter.
  await expect
    .poll(() => sent().slice(-3))
    .toEqual([
      'GET customer_reviews.json',
      'POST customer_review.json',
      'GET customer_reviews.json',
    ])
})

test('the next shopper does not see an unsent review', async () => {
  const product = { id: 'p', merchants: [{ merchant_id: 'm' }] }
  unmount = mount(() => <CustomerReviewsSection product={product} />, document.body)
  const opener = () => document.querySelector<HTMLButtonElement>('[aria-expanded]')!
  const field = () => document.querySelector('textarea')
  setSignedInCustomer({ id: 'june' })
  await expect.poll(() => opener()?.disabled).toBe(false)
  opener().click()
  await expect.poll(field).not.toBeNull()
  field()!.value = 'My doctor forbids it, but'
  // Setting `value` in a script fires no event, so the test sends the `input` event that typing
  // would cause.
  field()!.dispatchEvent(new Event('input', { bubbles: true }))
  // The same id with other data is still the same shopper, so the draft has to stay.
  setSignedInCustomer({ id: 'june', notes: 'changed' })
  await expect.poll(() => field()?.value).toContain('My doctor')
  // The same shopper signs in again after the session has ended.
  setSignedInCustomer(null)
  await expect.poll(field).toBeNull()
  setSignedInCustomer({ id: 'june' })
  // The form comes back with its draft, without another click on the opener.
  await expect.poll(() => field()?.value).toContain('My doctor')
  setSignedInCustomer({ id: 'ada' })
  // Another id closes the form. The test opens it again to see that the draft is gone and not just
  // hidden.
  await expect.poll(field).toBeNull()
  opener().click()
  await expect.poll(() => field()?.value).toBe('')
})

test('reviewers show with their first name and initials', async () => {
  // The names cover a double space, spaces at both ends, an empty name and null. "Ines Maria
  // Moreau " has to become "Ines M. M.", without an empty initial for the double space.
  const reviews = ['Ines Maria  Moreau ', ' Ola', '', null].map(reviewer_name => ({
    reviewer_name,
    rating: 4,
  }))
  backend.mockReturnValueOnce({ result: 0, data: { reviews, number_of_ratings: 4 } })
  const product = { id: 'named', merchants: [{ merchant_id: 'm' }] }
  unmount = mount(() => <CustomerReviewsSection product={product} />, document.body)
  const names = () => [...document.querySelectorAll('.review b')].map(name => name.textContent)
  await expect.poll(names).toEqual(['Ines M. M.', 'Ola', '', ''])
})

test('the chosen address stays when the same customer record arrives again', async () => {
  const changed = vi.fn()
  const line = () => <AddressWithChangeButton addressChanged={changed} />
  unmount = mount(line, document.body)
  const june = { id: 'june', default_address: { full_address: '5 Home Street' } }
  setSignedInCustomer(june)
  await expect.poll(() => document.body.textContent).toContain('5 Home Street')
  document.querySelector('button')!.click()
  await expect.poll(() => document.body.textContent).toContain('1 Pier Road')
  // Only `credit` differs here, so the chosen address stays and `changed` isn't called. The next
  // record has a new home address, which does replace the choice.
  setSignedInCustomer({ ...june, credit: 20 })
  setSignedInCustomer({ ...june, default_address: { full_address: '9 New Street' } })
  await expect.poll(() => document.body.textContent).toContain('9 New Street')
  document.querySelector('button')!.click()
  await expect.poll(() => document.body.textContent).toContain('1 Pier Road')
  // A home address arrives as a string, a choice from the dialog as the whole place object.
  expect(changed.mock.calls).toEqual([
    ['5 Home Street'],
    [CHOSEN_PLACE],
    ['9 New Street'],
    [CHOSEN_PLACE],
  ])

  // The chosen address also stays on the next page, where the customer record arrives a moment later.
  unmount()
  changed.mockClear()
  unmount = mount(line, document.body)
  await expect.poll(() => document.body.textContent).toContain('1 Pier Road')
  // This home address was already known before the page change, so it doesn't replace "1 Pier
  // Road". The one in the next record is new and does.
  setSignedInCustomer({ ...june, default_address: { full_address: '9 New Street' } })
  setSignedInCustomer({ ...june, default_address: { full_address: '3 Last Street' } })
  await expect.poll(() => document.body.textContent).toContain('3 Last Street')
  // After a sign-out the home address doesn't show any more.
  setSignedInCustomer(null)
  await expect.poll(() => document.body.textContent).not.toContain('3 Last Street')
  // On the new page the chosen address is reported as a string. After the sign-out it comes back
  // in place of the home address.
  expect(changed.mock.calls).toEqual([['1 Pier Road'], ['3 Last Street'], ['1 Pier Road']])
})

test('a product does not count as unavailable when the backend has not answered', async () => {
  storage.set('lastKnownLocation', '5 Home Street')
  // The request for preferred stores fails with status 0, while other requests get an answer with
  // an error code. Only the failure has to lead to "Try again".
  backend.mockImplementation(({ url }) => {
    if (url.includes('preferred')) throw { status: 0, statusText: 'error' }
    return { result: 8 }
  })
  const offers = () => <BestStoreOffer merchantIds={['m']} productId="p" />
  unmount = mount(offers, document.body)
  await expect.poll(() => document.body.textContent).toContain('Try again')
  // Ends the scripted failure before the click, so the retry doesn't run into it again.
  backend.mockReset()
  document.querySelector<HTMLElement>('[role=alert] button')!.click()
  await expect.poll(() => document.body.textContent).toContain('currently not available')
})

test('after a sign-out a product page no longer shows the address that the shopper has chosen', async () => {
  storage.set('lastKnownLocation', '5 Home Street')
  setSignedInCustomer({ id: 'june' })
  backend.mockReturnValue({ result: 0, data: { merchants: [] } })
  unmount = mount(() => <BestStoreOffer merchantIds={['m']} productId="p" />, document.body)
  await expect.poll(() => document.body.textContent).toContain('5 Home Street')
  // Deleted before the sign-out, so the address can't be read from storage again afterwards.
  storage.delete('lastKnownLocation')
  setSignedInCustomer(null)
  await expect.poll(() => document.body.textContent).not.toContain('5 Home Street')
})

test('a size that was chosen for one product is not used for the next one', async () => {
  storage.set('lastKnownLocation', '5 Home Street')
  // `product('red', 750, 375)` gives two options, with the ids "red 750" and "red 375".
  const product = (productId: string, ...volumes: number[]) => ({
    merchantIds: ['m'],
    productId,
    productOptions: volumes.map(quantity => ({
      option_id: `${productId} ${quantity}`,
      option_params: { size: { quantity, measure: 'ml' } },
      query: [{ quantity, measure: 'ml' }],
    })),
  })
  // The quantities in the requests for preferred stores, in the order in which they were sent.
  const wanted = () =>
    backend.mock.calls
      .filter(([{ url }]) => url.includes('preferred'))
      .map(([{ data }]) => Object(data).option_params[0].quantity)
  // A real custom element, because the test changes the product by setting properties from
  // outside, as a page does.
  defineElement(
    checkedElementSpec({
      name: 'pm-elements.offers',
      view: BestStoreOffer,
      inputs: ['merchantIds', 'productId', 'productOptions', 'option'],
    }),
  )
  const offers = document.createElement('pm-elements.offers')
  document.body.append(Object.assign(offers, product('red', 750, 375)))
  unmount = () => offers.remove()
  await expect.poll(() => document.querySelectorAll('[aria-label="Product Option"]').length).toBe(2)
  document.querySelectorAll<HTMLElement>('[aria-label="Product Option"]')[1]!.click()
  await expect.poll(wanted).toEqual([750, 375])
  Object.assign(offers, product('white', 1500))
  await expect.poll(() => wanted().length).toBeGreaterThan(2)
  // One more frame gives a surplus request time to show up, such as one for the new product with
  // the old 375 ml.
  await new Promise(resolve => requestAnimationFrame(resolve))
  expect(wanted()).toEqual([750, 375, 1500])
})

test('a product is found although the backend sends null for missing fields of its size', async () => {
  storage.set('lastKnownLocation', '5 Home Street')
  const size = { pack: null, quantity: 750, measure: 'ml' }
  const option = { option_id: 'o', price: 20, option_params: { size, vintage: null } }
  const product = { id: 'red', merchants: [{ merchant_id: 'm', product_options: [option] }] }
  // The first entry whose text is part of the URL wins. The empty text is part of every URL, so
  // the last entry must stay last, and `find` always has a result.
  const answers: [string, unknown][] = [
    ['preferred', { merchants: [{ merchant: { id: 'm' } }] }],
    ['search', { products: [{ product }] }],
    ['', [{ option: { size }, min_price: 20 }]],
  ]
  backend.mockImplementation(({ url }) => {
    const [, data] = answers.find(([part]) => url.includes(part))!
    // The answer passes through `readAnswer` as JSON text, so what that function does with null
    // fields is part of the test.
    return readAnswer(JSON.stringify({ result: 0, data }))
  })
  const productOptions = [{ option_id: 'o', query: [size] }]
  const productChanged = vi.fn()
  const given = { merchantIds: ['m'], productId: 'red', productOptions, merchant: { id: 'm' } }
  const view = () => (
    <>
      <ProductStartingPrice productId="red" productOptions={productOptions} />
      <BestStoreOffer {...given} productChanged={productChanged} />
    </>
  )
  unmount = mount(view, document.body)
  await expect.poll(() => document.querySelector('.estimated-cost')?.textContent).toContain('$20')
  await expect.poll(() => productChanged.mock.calls.length).toBe(1)
})

test('after a change of the store, the price is that of the new store', async () => {
  storage.set('lastKnownLocation', '5 Home Street')
  const size = { quantity: 750, measure: 'ml' }
  // The option's id is the store's id, so each store sells the same size under its own option and
  // price.
  const soldBy = (merchant_id: string, price: number) => ({
    merchant_id,
    product_options: [{ option_id: merchant_id, merchant_id, price, option_params: { size } }],
  })
  const product = { id: 'red', merchants: [soldBy('near', 20), soldBy('far', 17)] }
  backend.mockImplementation(({ url }) => {
    if (url.includes('preferred'))
      return {
        result: 0,
        data: { merchants: [{ merchant: { id: 'near' } }, { merchant: { id: 'far' } }] },
      }
    return { result: 0, data: url.includes('search') ? { products: [{ product }] } : [] }
  })
  // A custom element name can be defined only once in a document, so this one differs from the
  // name in the test above.
  defineElement(
    checkedElementSpec({
      name: 'pm-elements.stores',
      view: BestStoreOffer,
      inputs: ['merchantIds', 'productId', 'productOptions', 'merchant', 'merchantChanged'],
    }),
  )
  const offers = document.createElement('pm-elements.stores')
  Object.assign(offers, {
    merchantIds: ['near', 'far'],
    productId: 'red',
    productOptions: [{ option_id: 'near', query: [size] }],
    // Plays the page's part: it sets the chosen store as the element's `merchant` input.
    merchantChanged: ({ merchant }: { merchant: object }) => Object.assign(offers, { merchant }),
  })
  document.body.append(offers)
  unmount = () => offers.remove()
  const price = () => document.querySelector('.price-discount strong')?.textContent
  await expect.poll(price).toContain('$20')
  // The second row is the store "far", the second in the backend's list.
  document.querySelectorAll<HTMLElement>('.other-stores .pm-choice-row')[1]!.click()
  await expect.poll(price).toContain('$17')
})

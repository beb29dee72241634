// @vitest-environment jsdom
import '../../../stand-ins/own-messages'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { call, register } from '../../bridge/remote-function'
import type { BackendRequest } from '../../bridge/remote-functions'
import { readAnswer } from '../../client/read-answer'
import { customerStore } from '../../models/customer-store'
import { inBackground } from '../../tools/in-background'
import { mount } from '../../view/refresh'
import { defineElement, elementSpec } from '../define-element'
import { AddressLine } from './address-line'
import { OfferTypeOffers } from './offer-type-offers'
import { ProductEstimatedCost } from './product-estimated-cost'
import { ProductOffersWrapper } from './product-offers-wrapper'
import { CustomerReviewsMain } from './reviews'

const backend = vi.fn((_: BackendRequest): unknown => ({ result: 0, data: {} }))
const ELSEWHERE = { formatted_address: '1 Pier Road', geometry: { location: { lat: 1, lng: 1 } } }
vi.mock('./address-dialog', () => ({ askForAddress: async () => ELSEWHERE }))
const report = (customer: object | null) =>
  inBackground(call('Customer_CustomerChanged', customer as never))
register('SDK_doJSON', async request => backend(request) as never)
const kept = new Map<string, string>()
register('Storage_dispatchAction', async ({ action_name, action_params }) => {
  if (action_name === 'store') kept.set(action_params.key, String(action_params.value))
  return kept.get(action_params.key) ?? null
})

let takeOff = () => {}
beforeEach(() => {
  customerStore()
  backend.mockReset()
})
afterEach(() => takeOff())

test.each([
  ['has none', { result: 0, data: [] }],
  ['does not tell them', { result: 8, description: 'Closed' }],
])('where a store %s, nothing stands in the place of its offers', async (_, answer) => {
  backend.mockReturnValueOnce(answer)
  const view = () => <OfferTypeOffers productId="p" optionId="o" merchantId="m" address="Here" />
  takeOff = mount(view, document.body)
  expect(document.querySelector('.pm-skeleton')).not.toBeNull()
  await expect.poll(() => document.body.innerHTML).toBe('')
})

test('who has signed in writes a review, and nobody else is asked for one', async () => {
  const product = { id: 'p', merchants: [{ merchant_id: 'm' }] }
  takeOff = mount(() => <CustomerReviewsMain product={product} />, document.body)
  const opener = () => document.querySelector<HTMLButtonElement>('[aria-expanded]')
  report(null)
  await expect.poll(() => opener()?.disabled).toBe(true)
  report({ id: 'june' })
  await expect.poll(() => opener()?.disabled).toBe(false)
  opener()?.click()
  await expect.poll(() => document.querySelector('form')).not.toBeNull()
  document.querySelector('form')?.requestSubmit()
  await expect.poll(() => document.querySelector('form')).toBeNull()
  const sent = () =>
    backend.mock.calls.map(([{ method, url }]) => `${method} ${url.split('/').pop()}`)
  await expect
    .poll(() => sent().slice(-3))
    .toEqual([
      'GET customer_reviews.json',
      'POST customer_review.json',
      'GET customer_reviews.json',
    ])
})

test('a review that is not sent is for nobody but its writer', async () => {
  const product = { id: 'p', merchants: [{ merchant_id: 'm' }] }
  takeOff = mount(() => <CustomerReviewsMain product={product} />, document.body)
  const opener = () => document.querySelector<HTMLButtonElement>('[aria-expanded]')!
  const field = () => document.querySelector('textarea')
  report({ id: 'june' })
  await expect.poll(() => opener()?.disabled).toBe(false)
  opener().click()
  await expect.poll(field).not.toBeNull()
  field()!.value = 'My doctor forbids it, but'
  field()!.dispatchEvent(new Event('input', { bubbles: true }))
  report({ id: 'june', notes: 'changed' })
  await expect.poll(() => field()?.value).toContain('My doctor')
  // Her session has ended, and she signs in again.
  report(null)
  await expect.poll(field).toBeNull()
  report({ id: 'june' })
  await expect.poll(() => field()?.value).toContain('My doctor')
  report({ id: 'ada' })
  await expect.poll(field).toBeNull()
  opener().click()
  await expect.poll(() => field()?.value).toBe('')
})

test('reviewers are named by their first name, however it was typed', async () => {
  const reviews = ['Ines Maria  Moreau ', ' Ola', '', null].map(reviewer_name => ({
    reviewer_name,
    rating: 4,
  }))
  backend.mockReturnValueOnce({ result: 0, data: { reviews, number_of_ratings: 4 } })
  const product = { id: 'named', merchants: [{ merchant_id: 'm' }] }
  takeOff = mount(() => <CustomerReviewsMain product={product} />, document.body)
  const names = () => [...document.querySelectorAll('.review b')].map(name => name.textContent)
  await expect.poll(names).toEqual(['Ines M. M.', 'Ola', '', ''])
})

test('offers stay with the address that she chose while her record comes again', async () => {
  const changed = vi.fn()
  const line = () => <AddressLine addressChanged={changed} />
  takeOff = mount(line, document.body)
  const june = { id: 'june', default_address: { full_address: '5 Home Street' } }
  report(june)
  await expect.poll(() => document.body.textContent).toContain('5 Home Street')
  document.querySelector('button')!.click()
  await expect.poll(() => document.body.textContent).toContain('1 Pier Road')
  report({ ...june, credit: 20 })
  report({ ...june, default_address: { full_address: '9 New Street' } })
  await expect.poll(() => document.body.textContent).toContain('9 New Street')
  document.querySelector('button')!.click()
  await expect.poll(() => document.body.textContent).toContain('1 Pier Road')
  expect(changed.mock.calls).toEqual([
    ['5 Home Street'],
    [ELSEWHERE],
    ['9 New Street'],
    [ELSEWHERE],
  ])

  // So does the next page, which hears of her a moment later.
  takeOff()
  changed.mockClear()
  takeOff = mount(line, document.body)
  await expect.poll(() => document.body.textContent).toContain('1 Pier Road')
  report({ ...june, default_address: { full_address: '9 New Street' } })
  report({ ...june, default_address: { full_address: '3 Last Street' } })
  await expect.poll(() => document.body.textContent).toContain('3 Last Street')
  // Nobody after her reads where she lives.
  report(null)
  await expect.poll(() => document.body.textContent).not.toContain('3 Last Street')
  expect(changed.mock.calls).toEqual([['1 Pier Road'], ['3 Last Street'], ['1 Pier Road']])
})

test('a bottle is not called unavailable because its stores did not answer', async () => {
  kept.set('lastKnownLocation', '5 Home Street')
  backend.mockImplementation(({ url }) => {
    if (url.includes('preferred')) throw { status: 0, statusText: 'error' }
    return { result: 8 }
  })
  const offers = () => <ProductOffersWrapper merchantIds={['m']} productId="p" />
  takeOff = mount(offers, document.body)
  await expect.poll(() => document.body.textContent).toContain('Try again')
  backend.mockReset()
  document.querySelector<HTMLElement>('[role=alert] button')!.click()
  await expect.poll(() => document.body.textContent).toContain('currently not available')
})

test('whoever has chosen a size of one product finds the next one in its own', async () => {
  kept.set('lastKnownLocation', '5 Home Street')
  const product = (productId: string, ...volumes: number[]) => ({
    merchantIds: ['m'],
    productId,
    productOptions: volumes.map(quantity => ({
      option_id: `${productId} ${quantity}`,
      option_params: { size: { quantity, measure: 'ml' } },
      query: [{ quantity, measure: 'ml' }],
    })),
  })
  const wanted = () =>
    backend.mock.calls
      .filter(([{ url }]) => url.includes('preferred'))
      .map(([{ data }]) => Object(data).option_params[0].quantity)
  defineElement(
    elementSpec({
      name: 'pm-elements.offers',
      view: ProductOffersWrapper,
      inputs: ['merchantIds', 'productId', 'productOptions', 'option'],
    }),
  )
  const offers = document.createElement('pm-elements.offers')
  document.body.append(Object.assign(offers, product('red', 750, 375)))
  takeOff = () => offers.remove()
  await expect.poll(() => document.querySelectorAll('[aria-label="Product Option"]').length).toBe(2)
  document.querySelectorAll<HTMLElement>('[aria-label="Product Option"]')[1]!.click()
  await expect.poll(wanted).toEqual([750, 375])
  Object.assign(offers, product('white', 1500))
  await expect.poll(() => wanted().length).toBeGreaterThan(2)
  await new Promise(resolve => requestAnimationFrame(resolve))
  expect(wanted()).toEqual([750, 375, 1500])
})

test('a size that a page has copied from the backend, with null for what it lacks, is found', async () => {
  kept.set('lastKnownLocation', '5 Home Street')
  const size = { pack: null, quantity: 750, measure: 'ml' }
  const option = { option_id: 'o', price: 20, option_params: { size, vintage: null } }
  const product = { id: 'red', merchants: [{ merchant_id: 'm', product_options: [option] }] }
  const answers: [string, unknown][] = [
    ['preferred', { merchants: [{ merchant: { id: 'm' } }] }],
    ['search', { products: [{ product }] }],
    ['', [{ option: { size }, min_price: 20 }]],
  ]
  backend.mockImplementation(({ url }) => {
    const [, data] = answers.find(([part]) => url.includes(part))!
    return readAnswer(JSON.stringify({ result: 0, data }))
  })
  const productOptions = [{ option_id: 'o', query: [size] }]
  const productChanged = vi.fn()
  const given = { merchantIds: ['m'], productId: 'red', productOptions, merchant: { id: 'm' } }
  const view = () => (
    <>
      <ProductEstimatedCost productId="red" productOptions={productOptions} />
      <ProductOffersWrapper {...given} productChanged={productChanged} />
    </>
  )
  takeOff = mount(view, document.body)
  await expect.poll(() => document.querySelector('.estimated-cost')?.textContent).toContain('$20')
  await expect.poll(() => productChanged.mock.calls.length).toBe(1)
})

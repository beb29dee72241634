// @vitest-environment jsdom
import '../../../stand-ins/own-messages'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { call, register } from '../../bridge/remote-function'
import type { BackendRequest } from '../../bridge/remote-functions'
import { customerStore } from '../../models/customer-store'
import { unheard } from '../../tools/unheard'
import { mount } from '../../view/refresh'
import { OfferTypeOffers } from './offer-type-offers'
import { CustomerReviewsMain } from './reviews'

const backend = vi.fn((_: BackendRequest): unknown => ({ result: 0, data: {} }))
register('SDK_doJSON', async request => backend(request) as never)

let takeOff = () => {}
beforeEach(() => customerStore())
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
  unheard(call('Customer_CustomerChanged', null))
  await expect.poll(() => opener()?.disabled).toBe(true)
  unheard(call('Customer_CustomerChanged', { id: 'june' } as never))
  await expect.poll(() => opener()?.disabled).toBe(false)
  opener()?.click()
  await expect.poll(() => document.querySelector('form')).not.toBeNull()
  document.querySelector('form')?.requestSubmit()
  await expect.poll(() => document.querySelector('form')).toBeNull()
  const sent = backend.mock.calls.map(([{ method, url }]) => `${method} ${url.split('/').pop()}`)
  expect(sent.slice(-3)).toEqual([
    'GET customer_reviews.json',
    'POST customer_review.json',
    'GET customer_reviews.json',
  ])
})

// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { beforeEach, expect, test, vi } from 'vitest'
import { orvix } from '../../client/orvix'
import type { RequestSettings } from '../../client/send-request'
import { call } from '../remote-function'
import { startSdkFrame } from './sdk-frame'

/** The backend's answers, by path. A request for JSON without an answer here fails. */
let answers: Record<string, unknown>
/**
 * Paths in the order of their requests. The tests count them to tell an answer from the cache from
 * a new request.
 */
let requestedPaths: string[]

/**
 * Takes the place of the network. Requests for text always succeed, while a request for JSON needs
 * an entry in `answers`, so a test makes one fail by leaving its path out.
 */
const send = vi.fn(async ({ url, dataType }: RequestSettings) => {
  const path = url.replace(/^https?:\/\/[^/]*\/(api\/v1\/)?/, '')
  requestedPaths.push(path)
  if (dataType === 'html') return `text of ${path}`
  if (!(path in answers)) throw { status: 500, statusText: 'error' }
  return answers[path]
})
orvix()._performAjaxCall = send as never
requestedPaths = []
/** Files that the frame's document has requested before this script: one has loaded, and one has failed. */
window.pellmoraPreloadedFiles = {
  'libraries.js': Promise.resolve('text of the library'),
  'lost.js': Promise.resolve(undefined),
}
// Runs once for the whole file, after the preloaded files are set, because the cache reads them at
// the start. The caches therefore outlive each test, and a later test must not expect a new
// request for an id that an earlier one has loaded.
startSdkFrame()

beforeEach(() => {
  requestedPaths = []
  answers = {}
})

test('a store’s record is requested once, and again after a refusal', async () => {
  answers = { 'merchants/m1.json': { result: 0, data: { merchant: { id: 'm1' } } } }
  // The second call starts before the first has its answer, so this also checks that both wait for
  // one request.
  const both = await Promise.all([call('SDK_getMerchant', 'm1'), call('SDK_getMerchant', 'm1')])
  expect(both).toEqual([{ id: 'm1' }, { id: 'm1' }])
  expect(requestedPaths).toHaveLength(1)

  answers = { 'merchants/m2.json': { result: 5, description: 'No such store' } }
  expect(await call('SDK_getMerchant', 'm2')).toBeUndefined()
  // No answer exists for m3, so its request fails with status 500. The caller then gets null,
  // while a refusal such as result 5 gives undefined.
  expect(await call('SDK_getMerchant', 'm3')).toBeNull()
  answers = { 'merchants/m2.json': { result: 0, data: { merchant: { id: 'm2' } } } }
  // The refusal of m2 was not kept, or this would still be undefined.
  expect(await call('SDK_getMerchant', 'm2')).toEqual({ id: 'm2' })
})

test('when one policy fails, the others are still answered', async () => {
  // The privacy policy has no entry here, so its request fails and its own `catch` turns it into
  // null without rejecting the other two.
  answers = {
    'terms/merchant/m1/return_and_refund_policy.json': { result: 0, data: { url: 'https://a/' } },
    'terms/merchant/m1/terms_and_conditions.json': { result: 0, data: { url: 'https://c/' } },
  }
  const policies = {
    returnAndRefundPolicy: 'https://a/',
    privacyPolicy: null,
    termsAndConditions: 'https://c/',
  }
  expect(await call('SDK_getMerchantPolicies', 'm1')).toEqual(policies)
  expect(await call('SDK_getMerchantPolicies', 'm1')).toEqual(policies)
  // Three requests, one for each policy, all come from the first call. The second call gets the
  // kept object, with its null, and doesn't retry the failed policy.
  expect(requestedPaths).toHaveLength(3)
})

test('scripts and backend answers are loaded only once for all frames', async () => {
  const textOf = (script: string) => call('retrieveSourceContent', { script })
  expect(await textOf('libraries.js')).toBe('text of the library')
  expect(requestedPaths).toEqual([])
  // The preloaded promise for this file gave undefined, which doesn't count as a kept text, so the
  // file is requested again.
  expect(await textOf('lost.js')).toBe('text of lost.js')
  requestedPaths = []

  const api = { url: 'web_data/w1.json', data: { a: 1 }, cache_key: 'k' }
  expect(await call('retrieveSourceContent', { api })).toBeNull()
  answers = { 'web_data/w1.json': { result: 1 } }
  // Unlike a failed request, a refusal that arrives as an answer is kept: this cache doesn't look
  // at `result`.
  expect(await call('retrieveSourceContent', { api })).toEqual({ result: 1 })
  expect(await call('retrieveSourceContent', { api })).toEqual({ result: 1 })
  // The failed request and the refusal make two. The third call is answered from the cache.
  expect(requestedPaths).toHaveLength(2)
})

test('an answer for one shopper is not reused for the next', async () => {
  const path = 'merchants/m1/web_categories.json'
  const ask = () => call('retrieveSourceContent', { api: { url: path, cache_key: path } })
  answers = { [path]: { result: 0, data: 'favourites' } }
  // The first null only sets the starting point. Signing in as june empties the cache, her new
  // name doesn't because the id is the same, and signing out empties it again. So the four rounds
  // make three requests.
  for (const customer of [null, { id: 'june' }, { id: 'june', name: 'June' }, null]) {
    await call('Customer_CustomerChanged', customer)
    await ask()
  }
  expect(requestedPaths).toEqual([path, path, path])
})

test('the site’s key replaces the default key, unless it is empty', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const { api_key: before } = await call('SDK_getParams')
  // `init` throws on the empty key. The call itself must still resolve, so that the merchant's
  // page can start, and the error shows only in the console.
  await call('initInner', { api_key: '' })
  expect((await call('SDK_getParams')).api_key).toBe(before)
  expect(logged).toHaveBeenCalledOnce()

  await call('initInner', { api_key: 'site-key' })
  await call('SDK_setClientOrigin', 'app://storefront.m1')
  expect(await call('SDK_getParams')).toMatchObject({
    api_key: 'site-key',
    client_origin: 'app://storefront.m1',
  })
})

test('a site that we host can have the backend at the site’s origin', async () => {
  const page = { currentUrl: 'https://shop.example/?pellmora-local', useMainWindowForXHR: false }
  // The two calls differ only in `origin`: a filled one becomes the host, and an empty one gives
  // the local address although `useOrigin` is true.
  await call('SDK_setAPIHost', { ...page, origin: 'https://shop.example', useOrigin: true })
  expect(await call('SDK_getApiHost')).toBe('https://shop.example')
  await call('SDK_setAPIHost', { ...page, origin: '', useOrigin: true })
  expect(await call('SDK_getApiHost')).toBe('http://127.0.0.1:3001')
})

test('a search for the stores that offer a product finds their locations', async () => {
  answers = {
    'merchants.json': {
      result: 0,
      data: [
        {
          id: 'm1',
          name: 'Tarrow',
          address: { full_address: '1 Main St', location: { coordinates: [-71.4, 41.8] } },
          app_info: { unified_link: 'https://app/' },
        },
        { id: 'm2' },
      ],
    },
  }
  // The second store has only an id. Its other fields are undefined, which `toEqual` treats as
  // absent.
  expect(await call('queryOfferingStores', { names: ['Red'] })).toEqual([
    {
      id: 'm1',
      name: 'Tarrow',
      address: '1 Main St',
      location: { lat: 41.8, lng: -71.4 },
      app_link: 'https://app/',
    },
    { id: 'm2' },
  ])
  expect(await call('queryOfferingStores', undefined)).toBeUndefined()
})

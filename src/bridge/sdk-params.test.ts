// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { beforeEach, expect, test, vi } from 'vitest'
import { orvix } from '../client/orvix'
import { register } from './remote-function'
import type { SdkParams } from './remote-functions'
import { fetchAPI } from './resource-storage'
import { syncSDKParams } from './sdk-params'

const siteParams: SdkParams = {
  api_key: 'site-key',
  api_guid: 'page-guid',
  api_host: 'https://backend.example',
  client_origin: 'app://storefront.m1',
}
/**
 * The handler below reads this variable at each call, so a test can assign other parameters before
 * it syncs. Nothing resets it, so such a test builds its value from `siteParams`.
 */
let params = siteParams
const sentByPage: string[] = []
const sendRequest = vi.fn(async () => ({ result: 0 }))
// Syncing leaves this function in place unless the page asks to send the requests itself.
orvix()._performAjaxCall = sendRequest as never

register('SDK_getParams', () => params)
register('fetchAPIResource', ({ url, data }) => fetchAPI(url, data))
register('SDK_performAjaxCall', async request => {
  sentByPage.push(request.url)
  return { result: 0 }
})
register('SDK_getMerchant', async id => (id === 'm1' ? { id } : undefined))

beforeEach(() => {
  sendRequest.mockClear()
})

test('a frame’s requests carry the key and the backend of its site', async () => {
  await syncSDKParams()
  await orvix().postJSON('cart.json', { a: 1 })
  expect(sendRequest).toHaveBeenCalledWith(
    expect.objectContaining({
      url: 'https://backend.example/api/v1/cart.json',
      data: {
        a: 1,
        api_key: 'site-key',
        sdk_guid: 'page-guid',
        client_origin: 'app://storefront.m1',
      },
    }),
  )
})

test('a store’s menu, home page and record come from the cache of the merchant’s page', async () => {
  await syncSDKParams()
  const path = 'merchants/m1/web_categories.json'
  // A request without data is stored under its bare path, and one with data under the path, a bar
  // and the data as JSON. The values are bare data, and the reader gets them wrapped with result
  // 0.
  window.pellmoraWidgetAPIResourceStorage = {
    'merchants/m1/web_header_categories.json': [{ title: 'Wine' }],
    [`${path}|{"with_open_category_id":true}`]: { title: 'Home' },
  }
  const { getHeaderContainer, getWebContainer } = orvix().merchants
  expect(await getHeaderContainer('m1')).toEqual({ result: 0, data: [{ title: 'Wine' }] })
  expect(await getWebContainer('m1')).toEqual({ result: 0, data: { title: 'Home' } })
  expect(sendRequest).not.toHaveBeenCalled()

  // Both requests have a path that is normally cached, but the first is a POST and the second
  // passes true to go past the cache, so both reach the backend.
  await orvix().postJSON(path)
  await orvix().getJSON(path, {}, true)
  expect(sendRequest).toHaveBeenCalledTimes(2)

  // After syncing, a store's record comes from `SDK_getMerchant`. A missing record turns into
  // result 1, so callers can treat it like a refusal from the backend.
  expect(await orvix().merchants.getDetails('m1')).toEqual({
    result: 0,
    data: { merchant: { id: 'm1' } },
  })
  expect(await orvix().merchants.getDetails('m2')).toEqual({
    result: 1,
    description: 'Failed retrieving the merchant',
  })
})

test('after a refusal from the page’s cache, the next try goes to the backend', async () => {
  // Each sync wraps `_doJSON` once more. The wrappers share one set of failed requests, so a
  // request in that set passes through all of them.
  await syncSDKParams()
  register('fetchAPIResource', () => ({ result: 7 }))
  const { getWebContainer } = orvix().merchants
  expect(await getWebContainer('m3')).toEqual({ result: 7 })
  expect(await getWebContainer('m3')).toEqual({ result: 0 })
  // Failures are remembered by path and data, so m3's refusal doesn't send m4's first try to the
  // backend.
  expect(await getWebContainer('m4')).toEqual({ result: 7 })
})

test('without a key the page must not start', async () => {
  params = { ...siteParams, api_key: '' }
  await expect(syncSDKParams()).rejects.toThrow('key must be a non-empty string, got: ')
})

test('a merchant’s page can send all requests of its frames', async () => {
  // This replaces `_performAjaxCall` on the shared client, and a later sync wouldn't put it back.
  // A test that counts `sendRequest` calls must therefore come before this one.
  params = { ...siteParams, use_main_window_for_xhr: true }
  await syncSDKParams()
  await orvix().postJSON('cart.json')
  expect(sentByPage).toEqual(['https://backend.example/api/v1/cart.json'])
  expect(sendRequest).not.toHaveBeenCalled()
})

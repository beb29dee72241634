// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { beforeEach, expect, test, vi } from 'vitest'
import { orvix } from '../client/orvix'
import { register } from './remote-function'
import type { SdkParams } from './remote-functions'
import { syncSDKParams } from './sdk-params'

const identity: SdkParams = {
  api_key: 'site-key',
  api_guid: 'page-guid',
  api_host: 'https://backend.example',
  client_origin: 'app://storefront.m1',
}
let params = identity
const calls: [string, unknown][] = []
const sent = vi.fn(async () => ({ result: 0 }))
orvix()._performAjaxCall = sent as never

register('SDK_getParams', () => params)
register('fetchAPIResource', async resource => {
  calls.push(['fetchAPIResource', resource])
  return { result: 0 }
})
register('SDK_performAjaxCall', async request => {
  calls.push(['SDK_performAjaxCall', request.url])
  return { result: 0 }
})
register('SDK_getMerchant', async id => (id === 'm1' ? { id } : undefined))

beforeEach(() => {
  calls.length = 0
  sent.mockClear()
})

test('a frame acts as its page’s site', async () => {
  await syncSDKParams()
  await orvix().postJSON('cart.json', { a: 1 })
  expect(sent).toHaveBeenCalledWith(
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

test('configurations and stores come from the page’s caches, also after a second sync', async () => {
  await syncSDKParams()
  const path = 'merchants/m1/web_categories.json'
  await orvix().getJSON(path, { with_open_category_id: true })
  expect(calls).toEqual([
    ['fetchAPIResource', { url: path, data: { with_open_category_id: true } }],
  ])
  expect(sent).not.toHaveBeenCalled()

  await orvix().postJSON(path)
  await orvix().getJSON(path, {}, true)
  expect(sent).toHaveBeenCalledTimes(2)

  expect(await orvix().merchants.getDetails('m1')).toEqual({
    result: 0,
    data: { merchant: { id: 'm1' } },
  })
  expect(await orvix().merchants.getDetails('m2')).toEqual({
    result: 1,
    description: 'Failed retrieving the merchant',
  })
})

test('without a key the page must not start', async () => {
  params = { ...identity, api_key: '' }
  await expect(syncSDKParams()).rejects.toThrow('key must be a non-empty string, got: ')
})

test('a site may want all requests to go through its page', async () => {
  params = { ...identity, use_main_window_for_xhr: true }
  await syncSDKParams()
  await orvix().postJSON('cart.json')
  expect(calls).toEqual([['SDK_performAjaxCall', 'https://backend.example/api/v1/cart.json']])
  expect(sent).not.toHaveBeenCalled()
})

// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import type { AppMerchantConfig } from '../../../client/records/app-config'
import type { MerchantRecord } from '../../../client/records/merchant'
import { storage } from '../../../common/storage-service'
import { merchantsService } from '../../../models/merchants-service'
import { Router } from '../../../view/router'
import { appRouter } from '../app-router'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { phoneScreens } from '../phone-screens'
import { mobileApp } from '../start/mobile-app-service'
import { multiStoreApp } from './multi-store-app-service'

test('the app shows the store that was tapped last, unless the store doesn’t load', async () => {
  for (const kind of ['debug', 'error'] as const)
    vi.spyOn(console, kind).mockImplementation(() => {})
  appRouter.provide(() => new Router(phoneScreens))
  storage().initWebMobile()
  vi.spyOn(mobileApp(), 'initClient').mockResolvedValue()
  // Holds the function that settles the newest open request for each store id, so the test decides
  // when and in which order the stores load. A second request for the same id replaces the first.
  const requests = new Map<string, (answer: MerchantRecord | Promise<never>) => void>()
  vi.spyOn(merchantsService(), 'getMerchant').mockImplementation(
    (id = '') => new Promise(resolve => requests.set(id, resolve)),
  )
  // Until the request has been made, `requests.get(id)` is undefined and the call throws, so
  // `waitFor` tries again.
  const answer = (id: string) => vi.waitFor(() => requests.get(id)!({ id }))
  const ids = ['a', 'b', 'c']
  appConfig().setParam('storeIds', ids)
  appConfig().setParam(
    'appConfigRaw',
    ids.map(id => ({ merchant: { id } }) as AppMerchantConfig),
  )

  // The app no longer has the store that the shopper chose last.
  localStorage.setItem('current_merchant', 'z')
  await multiStoreApp().initMultiStore()
  expect(appRouter().current?.name).toBe('multistore.main')

  const first = multiStoreApp().changeMerchant('a')
  const second = multiStoreApp().changeMerchant('b')
  answer('b')
  await vi.waitFor(() => expect(currentStore().merchant.id).toBe('b'))
  // Settles the newest request for 'b', in case another one was made after the first answer.
  // Settling the same promise twice changes nothing.
  answer('b')
  expect(await second).toBe(true)
  // Store 'a' answers after 'b' has opened, so `changeMerchant('a')` must give false and leave 'b'
  // in place.
  answer('a')
  expect(await first).toBe(false)

  const third = multiStoreApp().changeMerchant('c')
  requests.get('c')!(Promise.reject(new Error('No connection')))
  expect(await third).toBe(false)
  // A failed load ends before `changeStoreId` and before the id is stored, so all three places
  // still hold 'b'.
  expect(currentStore().merchant.id).toBe('b')
  expect(appConfig().getParam('storeId')).toBe('b')
  expect(localStorage.getItem('current_merchant')).toBe('b')
})

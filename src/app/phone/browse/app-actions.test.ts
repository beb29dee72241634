// @vitest-environment jsdom
import '../../../../stand-ins/own-messages'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../../stand-ins/backend/backend'
import { NEWPORT, PROVIDENCE } from '../../../../stand-ins/backend/shop/stores'
import { openBackend } from '../../../../stand-ins/open-backend'
import { call } from '../../../bridge/remote-function'
import type { AppMerchantConfig } from '../../../client/records/app-config'
import { memoryAddress } from '../../../view/route-address'
import { States } from '../../../view/states'
import { appConfig } from '../config/app-config-service'
import { phoneScreens } from '../phone-screens'
import { type PhoneStates, phoneStates } from '../phone-states'
import { mobileApp } from '../start/mobile-app-service'
import { currentStore } from '../store-in-app'
import { appActions } from './app-actions'

phoneStates.provide(() => new States<PhoneStates>(phoneScreens))

let backend: Backend
beforeEach(async () => {
  backend = await openBackend()
  currentStore().merchant = { id: PROVIDENCE }
  await phoneStates().start(memoryAddress())
})
afterEach(() => backend.close())

const shown = () => phoneStates().current

test('what a store plans for a tap leads to a screen of the app', async () => {
  const query = { basic_category: ['red'] }
  const ways: [action: string, params: object, screen: string, given: object][] = [
    ['openProductSearch', { text: 'rioja' }, 'core.products', { title: 'Search' }],
    ['basic_category_page', { basic_category: 'red' }, 'core.products', { queryParams: query }],
    ['open_category', { container_id: 'wines' }, 'core.container', { containerId: 'wines' }],
    ['openEvent', { event_id: 'harvest' }, 'singleEvent', { event_id: 'harvest' }],
    ['go_to_page', { state: 'about' }, 'about', {}],
  ]
  for (const [action, params, screen, given] of ways) {
    await appActions().performAction(action, params)
    await expect.poll(shown).toMatchObject({ name: screen, params: given })
  }
})

test('a bottle on the page opens as the store has it now, and one that is gone does not', async () => {
  const open = (id: string) =>
    call('App_performAction', { action: 'openProduct', params: { id, merchant_id: PROVIDENCE } })
  await open('vellorotta-barolo')
  const barolo = { id: 'vellorotta-barolo', name: 'Cascina Vellorotta Barolo' }
  expect(shown()).toMatchObject({ name: 'core.product', params: { product: barolo } })
  void open('drunk-long-ago')
  await expect.poll(() => document.body.textContent).toContain("Whoops! We can't find the product")
  expect(shown()?.params).toMatchObject({ product: barolo })
})

test('what is planned for a store is left where she does not get there', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const before = shown()
  const steps = [
    { type: 'changeMerchant', params: { merchant_id: 'a-store-of-others' } },
    { type: 'openProductSearch', params: { text: 'rioja' } },
  ]
  await expect(appActions().performActions(steps)).rejects.toThrow()
  expect(shown()).toBe(before)
})

test('an event of another of the app’s stores opens at that store, which sells its tickets', async () => {
  vi.spyOn(mobileApp(), 'initClient').mockResolvedValue()
  const stores = [PROVIDENCE, NEWPORT]
  appConfig().setParam('storeIds', stores)
  appConfig().setParam(
    'appConfigRaw',
    stores.map(id => ({ merchant: { id } }) as AppMerchantConfig),
  )
  await appActions().performAction('openEvent', { event_id: 'lunch', merchant_id: NEWPORT })
  await expect.poll(shown).toMatchObject({ name: 'singleEvent', params: { event_id: 'lunch' } })
  expect(currentStore().merchant.id).toBe(NEWPORT)
})

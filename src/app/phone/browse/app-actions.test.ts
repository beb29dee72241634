// @vitest-environment jsdom
import '../../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Backend } from '../../../../stand-ins/backend/backend'
import { NEWPORT_ID, PROVIDENCE_ID } from '../../../../stand-ins/backend/shop/stores'
import { startTestBackend } from '../../../../stand-ins/start-test-backend'
import { call } from '../../../bridge/remote-function'
import type { AppMerchantConfig } from '../../../client/records/app-config'
import { createMemoryHistory } from '../../../view/route-history'
import { Router } from '../../../view/router'
import { appRouter, type PhoneScreens } from '../app-router'
import { appConfig } from '../config/app-config-service'
import { currentStore } from '../current-store'
import { phoneScreens } from '../phone-screens'
import { mobileApp } from '../start/mobile-app-service'
import { appActions } from './app-actions'

// Replaces the factory in app-router.ts, which only throws that the app hasn't started. So this
// has to run before the first `appRouter()` call in `beforeEach`.
appRouter.provide(() => new Router<PhoneScreens>(phoneScreens))

let backend: Backend
beforeEach(async () => {
  backend = await startTestBackend()
  // The actions read only the store's id. It is set again for every test, because the last test
  // moves to another store.
  currentStore().merchant = { id: PROVIDENCE_ID }
  await appRouter().start(createMemoryHistory())
})
afterEach(() => backend.close())

/**
 * A function, not a value, so that `expect.poll` reads the router's current entry again on each
 * try.
 */
const currentScreen = () => appRouter().current

test('actions that the backend gives to banners and tiles open screens of the app', async () => {
  const query = { basic_category: ['red'] }
  // The expected params are only the part that matters. The search has no title, so `openSearch`
  // falls back to "Search". The single name "red" becomes the list `['red']` in
  // `openBasicCategory`.
  const cases: [action: string, params: object, screen: string, screenParams: object][] = [
    ['openProductSearch', { text: 'rioja' }, 'core.products', { title: 'Search' }],
    ['basic_category_page', { basic_category: 'red' }, 'core.products', { queryParams: query }],
    ['open_category', { container_id: 'wines' }, 'core.container', { containerId: 'wines' }],
    ['openEvent', { event_id: 'harvest' }, 'singleEvent', { event_id: 'harvest' }],
    ['go_to_page', { state: 'about' }, 'about', {}],
  ]
  for (const [action, params, screen, screenParams] of cases) {
    await appActions().performAction(action, params)
    // `performAction` can finish before the screen is there, because these actions open their
    // screens in the background. That is why the check polls.
    await expect.poll(currentScreen).toMatchObject({ name: screen, params: screenParams })
  }
})

test('a tapped product opens with the store’s current data', async () => {
  // Takes the same way as a custom element: through the name under which the constructor of
  // `AppActionsService` registers `performAction`. The store's id equals the current one, so
  // `switchToStore` returns at once.
  const openProduct = (id: string) =>
    call('App_performAction', { action: 'openProduct', params: { id, merchant_id: PROVIDENCE_ID } })
  await openProduct('vellorotta-barolo')
  const barolo = { id: 'vellorotta-barolo', name: 'Cascina Vellorotta Barolo' }
  // This needs no polling: `openProduct` waits for both the search and the navigation.
  expect(currentScreen()).toMatchObject({ name: 'core.product', params: { product: barolo } })
  // For an unknown id, `searchProduct` shows a message and returns undefined, so
  // `openProductPreview` doesn't navigate and the Barolo stays on the screen.
  void openProduct('drunk-long-ago')
  await expect.poll(() => document.body.textContent).toContain("Whoops! We can't find the product")
  expect(currentScreen()?.params).toMatchObject({ product: barolo })
})

test('if the app can’t change to an action’s store, the steps after that don’t run', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const screenBefore = currentScreen()
  // The first step has to fail for this test: `switchToStore` throws if the store doesn't open,
  // and the search after it must not start.
  const steps = [
    { type: 'changeMerchant', params: { merchant_id: 'a-store-of-others' } },
    { type: 'openProductSearch', params: { text: 'rioja' } },
  ]
  await expect(appActions().performActions(steps)).rejects.toThrow()
  // `toBe` compares the entry object itself, so even a reload of the same screen would fail here.
  expect(currentScreen()).toBe(screenBefore)
})

test('an event of another store opens in that store', async () => {
  vi.spyOn(mobileApp(), 'initClient').mockResolvedValue()
  const stores = [PROVIDENCE_ID, NEWPORT_ID]
  // `openEvent` changes the store only if `getStoreIds` includes the event's store. Otherwise the
  // event would open in Providence, and the last check would fail.
  appConfig().setParam('storeIds', stores)
  appConfig().setParam(
    'appConfigRaw',
    stores.map(id => ({ merchant: { id } }) as AppMerchantConfig),
  )
  await appActions().performAction('openEvent', { event_id: 'lunch', merchant_id: NEWPORT_ID })
  await expect
    .poll(currentScreen)
    .toMatchObject({ name: 'singleEvent', params: { event_id: 'lunch' } })
  // The screen alone doesn't prove the change, because `openEvent` also opens the event when it
  // stays in the current store.
  expect(currentStore().merchant.id).toBe(NEWPORT_ID)
})

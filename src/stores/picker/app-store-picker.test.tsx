// @vitest-environment jsdom
import { expect, onTestFinished, test, vi } from 'vitest'
import { defineGoogleMaps } from '../../../stand-ins/maps/define-google-maps'
import { startTestBackend } from '../../../stand-ins/start-test-backend'
import { mount } from '../../view/redraw'
import { mapLocation } from '../locator/map-location'
import { AppStorePicker } from './app-store-picker'

test('the place to which the shopper moves the map is remembered', async () => {
  defineGoogleMaps()
  // jsdom does no layout and reports these sizes as 0, so the map's element gets 600 by 600 px
  // here.
  for (const side of ['clientWidth', 'clientHeight'] as const)
    vi.spyOn(HTMLElement.prototype, side, 'get').mockReturnValue(600)
  const backend = await startTestBackend()
  onTestFinished(() => backend.close())
  const merchantsIds = backend.database.stores.slice(0, 2).map(({ id }) => id)
  const picker = () => (
    <AppStorePicker merchantsIds={merchantsIds} onShopperStoreChosen={() => {}} />
  )
  onTestFinished(mount(picker, document.body))
  const pin = () => document.querySelector<HTMLElement>('[title="Tarrow & Finch Newport"]')
  await vi.waitFor(() => expect(pin()).not.toBeNull())
  const centerBefore = mapLocation().latlng()
  // Gives the map time to finish the movement that shows all stores. That movement is the app's
  // own, so it must not change the remembered center.
  await new Promise(resolve => setTimeout(resolve, 100))
  expect(mapLocation().latlng()).toEqual(centerBefore)
  // The event has to bubble, because movements are watched on the map's element and not on the
  // pin.
  pin()!.dispatchEvent(new WheelEvent('wheel', { deltaY: 1, bubbles: true }))
  await vi.waitFor(() => expect(mapLocation().latlng()).not.toEqual(centerBefore))
})

test('after a store is chosen in the list, the focus is on its card', async () => {
  defineGoogleMaps()
  const backend = await startTestBackend()
  onTestFinished(() => backend.close())
  const merchantsIds = backend.database.stores.slice(0, 2).map(({ id }) => id)
  const picker = () => (
    <AppStorePicker startWithList merchantsIds={merchantsIds} onShopperStoreChosen={() => {}} />
  )
  onTestFinished(mount(picker, document.body))
  const buttons = () => [...document.querySelectorAll<HTMLElement>('.store-list-panel button')]
  const store = () => buttons().find(({ textContent }) => textContent?.includes('Newport'))
  await vi.waitFor(() => expect(store()).toBeDefined())
  // `click()` alone doesn't move the focus, so the row gets it first, as it would from a keyboard.
  store()!.focus()
  store()!.click()
  // Undefined while the focus is outside a card, which makes the check below fail and try again
  // until the focus has moved.
  const card = () => document.activeElement?.closest('.merchant-card-base')?.textContent
  await vi.waitFor(() => expect(card()).toContain('Tarrow & Finch Newport'))
})

test('leaving the screen before the map has loaded causes no error', async () => {
  mapLocation().updateCenter({ lat: 41.5, lng: -71.3 })
  const leave = mount(
    () => <AppStorePicker merchantsIds={[]} onShopperStoreChosen={() => {}} />,
    document.body,
  )
  // The map's element is there, so the picker is left while `componentDidMount` still waits for
  // the start place. Once that is known, the element's ref is null and no map is opened.
  expect(document.querySelector('#store-picker-map')).not.toBeNull()
  leave()
  // Waits for a possible unhandled rejection, which would fail the test.
  await new Promise(resolve => setTimeout(resolve))
})

// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { StoreLocator } from './store-locator'

test('the cart’s panel can be in the same element as the map', async () => {
  const element = document.createElement('section')
  document.body.append(element)
  // `_deploy` empties the element before it adds the panels' slots. In the opposite order, the
  // cart's slot would be lost here.
  new StoreLocator(element, { containersParent: element })._deploy()
  await vi.dynamicImportSettled()
  expect(element.querySelector('.pellmora-store-locator-container')).not.toBeNull()
  expect(element.querySelector('#pellmora-cart')).not.toBeNull()
})

test('with two maps on a page, `toggle` opens its own map', async () => {
  const place = () => {
    const map = new StoreLocator(document.createElement('section'))
    document.body.append(map.element)
    map._deploy()
    return map
  }
  const maps = [place(), place()]
  await vi.dynamicImportSettled()
  // Opens the first map, because the global `storeLocatorContainer` belongs to the last one.
  // Before the map's code has loaded, `panel` is unset and `toggle` does nothing.
  maps[0]!.toggle()
  const areOpen = maps.map(({ element }) => element.querySelector('.opened') !== null)
  expect(areOpen).toEqual([true, false])
})

test('the map’s page has a button for the cart even if the site’s configuration has none', () => {
  const map = new StoreLocator(document.createElement('section'), { webId: 'maker' })
  map.config = { sideMenu: { buttons: [] } } as never
  // `_deployMenu` hides only a button that it has created itself, so one left by an earlier test
  // has to go.
  pellmoraWidget.cartButton = undefined
  map._deploy()
  expect(pellmoraWidget.cartButton!.is_hidden()).toBe(true)
  // The button is hidden but still listens to the cart, so a change shows it.
  pellmoraWidget.cartButton!.cartContentChanged()
  expect(pellmoraWidget.cartButton!.is_shown()).toBe(true)
})

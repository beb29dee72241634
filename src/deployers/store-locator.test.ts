// @vitest-environment jsdom
import '../../stand-ins/post-message'
import { expect, test, vi } from 'vitest'
import { pellmoraWidget } from '../bridge/pellmora-widget'
import { StoreLocator } from './store-locator'

test('with two maps on a page, `toggle` opens its own map', async () => {
  const place = () => {
    const map = new StoreLocator(document.createElement('section'))
    document.body.append(map.element)
    map._deploy()
    return map
  }
  const maps = [place(), place()]
  await vi.dynamicImportSettled()
  maps[0]!.toggle()
  const areOpen = maps.map(({ element }) => element.querySelector('.opened') !== null)
  expect(areOpen).toEqual([true, false])
})

test('the map’s page has a button for the cart even if the site’s configuration has none', () => {
  const map = new StoreLocator(document.createElement('section'), { webId: 'maker' })
  map.config = { sideMenu: { buttons: [] } } as never
  pellmoraWidget.cartButton = undefined
  map._deploy()
  expect(pellmoraWidget.cartButton!.is_hidden()).toBe(true)
  pellmoraWidget.cartButton!.cartContentChanged()
  expect(pellmoraWidget.cartButton!.is_shown()).toBe(true)
})

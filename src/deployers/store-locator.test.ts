// @vitest-environment jsdom
import '../../stand-ins/own-messages'
import { expect, test } from 'vitest'
import { StoreLocator } from './store-locator'

test('a page’s button moves its own map, and not the one that was placed last', () => {
  const place = () => {
    const map = new StoreLocator(document.createElement('section'))
    document.body.append(map.element)
    map._deploy()
    return map
  }
  const maps = [place(), place()]
  maps[0]!.toggle()
  const areOpen = maps.map(({ element }) => element.querySelector('.opened') !== null)
  expect(areOpen).toEqual([true, false])
})

// @vitest-environment jsdom
import '../../../stand-ins/post-message'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defineGoogleMaps } from '../../../stand-ins/maps/define-google-maps'
import { pellmoraWidget } from '../../bridge/pellmora-widget'
import { register } from '../../bridge/remote-function'
import { StoreMap } from './store-map'

// The faked setInterval drives the check for another page map, which StoreMap repeats every 2000
// ms. Promises and Date stay real.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'setInterval'] }))
afterEach(() => void vi.useRealTimers())

test('a page’s own map works even if the maps service has failed at first', async () => {
  const ownMap = { addListener: () => ({ remove() {} }) }
  Object.assign(window, { ownMap })
  const isReady = vi.fn()
  new StoreMap({ mapInstance: 'ownMap', onReady: isReady })
  await vi.dynamicImportSettled()
  // Covers ten checks. Each failure clears gMap again, because a map that is still stored there
  // would make the next check return at once.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(isReady).not.toHaveBeenCalled()
  defineGoogleMaps()
  await vi.advanceTimersByTimeAsync(20_000)
  // After the first success the same map is in gMap, so the remaining checks return early and
  // don't report readiness again.
  expect(isReady).toHaveBeenCalledOnce()
})

test.each([
  ['then moves to their location', undefined, { lat: 41.5, lng: -71.3 }],
  ['stays at a store to which the page has moved it', { lat: 40, lng: -70 }, { lat: 40, lng: -70 }],
])('a map shows before the shopper shares their location, and %s', async (_, ofStore, expected) => {
  defineGoogleMaps()
  // Keeps the location request pending until the test answers it, so that readiness can be seen to
  // come first.
  let answer!: (location: object) => void
  Object.assign(pellmoraWidget, {
    location: { getLocation: () => new Promise(resolve => (answer = resolve)) },
  })
  document.body.innerHTML = '<div id="map"></div>'
  // The callback may name map before its declaration, because createMap calls it only after
  // awaiting an import. Without a location, centerOnStore moves nothing, and the shopper's
  // position may still centre the map.
  const isReady = vi.fn(() => map.centerOnStore({ name: 'Ours', location: ofStore }))
  const map = new StoreMap({ element: 'map', onReady: isReady })
  await vi.waitFor(() => expect(isReady).toHaveBeenCalledOnce())
  answer({ lat: 41.5, lng: -71.3 })
  // Merchants' scripts change this marker with the maps service's own functions.
  await vi.waitFor(() =>
    expect(map.userMarker?.gMarker).toBeInstanceOf(window.google!.maps!.Marker),
  )
  const center = map.gMap!.getCenter()!
  expect({ lat: center.lat(), lng: center.lng() }).toEqual(expected)
  expect(isReady).toHaveBeenCalledOnce()
})

test('a late answer to an earlier query adds no stores to the map', async () => {
  const answers: ((names: string[]) => void)[] = []
  register('queryOfferingStores', () => {
    return new Promise(resolve => {
      answers.push(names => resolve(names.map(name => ({ name }))))
    })
  })
  const map = new StoreMap({})
  // The first query raises queryCount to 1, the second keeps it at 1, and the third raises it to
  // 2. The answers for rum and gin therefore find a newer count and are dropped.
  const asked = [map.query({ text: 'rum' }), map.query({ text: 'gin' }, true), map.query({})]
  // Gives the three calls time to reach the registered function, which fills the list of answers.
  await vi.advanceTimersByTimeAsync(10)
  answers.forEach((answer, index) => {
    answer([['rum'], ['gin'], ['all']][index]!)
  })
  await vi.advanceTimersByTimeAsync(10)
  await Promise.all(asked)
  expect(map.getStoreMarkers().map(({ store }) => store.name)).toEqual(['all'])
})

// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { mapLocation } from './map-location'

test('only the newest listener hears of the map’s center', () => {
  const [first, second] = [vi.fn(), vi.fn()]
  mapLocation().onCenterChange(first)
  // With no center yet, registering calls nobody.
  expect([first.mock.calls.length, mapLocation().latlng()]).toEqual([0, {}])
  mapLocation().updateCenter({ lat: 41.8, lng: -71.4 })
  mapLocation().onCenterChange(second)
  mapLocation().updateCenter()
  // `first` heard one update before it was replaced. `second` was called on registering, as a
  // center existed, and again on clearing.
  expect([first, second].map(({ mock }) => mock.calls.length)).toEqual([1, 2])
})

// @vitest-environment jsdom
import { afterEach, expect, test, vi } from 'vitest'
import { basicSettings } from '../tools/basic-settings'
import { registerLocationCalls } from './location-provider'
import { pellmoraWidget } from './pellmora-widget'

// This has to run before the next line, because it is what sets `pellmoraWidget.location`.
registerLocationCalls()
const provider = pellmoraWidget.location!
const defaultLocation = basicSettings.defaultLocation

afterEach(() => vi.unstubAllGlobals())

// The last complete pair counts: in the third row `=5` has no longitude, so 3.5,4.5 before it
// wins. The office is looked for first and beats a pair. Both numbers need a decimal point, so
// 40,-73 gives nothing.
test.each([
  ['?pellmora-latlng=40.5,-73.25', { lat: 40.5, lng: -73.25 }],
  ['#/map?pellmora-latlng=40.5,-73.25', { lat: 40.5, lng: -73.25 }],
  ['?pellmora-latlng=1.5,2.5&PELLMORA-LATLNG=3.5,4.5&pellmora-latlng=5', { lat: 3.5, lng: 4.5 }],
  ['?pellmora-latlng=40.5,-73.25&pellmora-office', defaultLocation],
  ['?pellmora-latlng=40,-73', undefined],
  ['?PELLMORA-LATLNG=40.5,-73.25', undefined],
  ['', undefined],
])('the address "%s" sets the shopper’s position to %j', (address, position) => {
  history.replaceState(null, '', `/${address}`)
  expect(provider.getFakeLocation()).toEqual(position)
})

test('the location comes from the browser, or the caller gets the browser’s refusal', async () => {
  // With one of the test parameters still in the address, `getLocation` would answer from it and
  // never ask the browser.
  history.replaceState(null, '', '/')
  const getCurrentPosition = vi.fn()
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition } })
  getCurrentPosition.mockImplementationOnce(found =>
    found({ coords: { latitude: 40.7, longitude: -74, accuracy: 5 } }),
  )
  expect(await provider.getLocation()).toEqual({ lat: 40.7, lng: -74 })

  const refusal = { code: 1, message: 'User denied Geolocation' }
  getCurrentPosition.mockImplementationOnce((_, failed) => failed(refusal))
  await expect(provider.getLocation()).rejects.toBe(refusal)

  // Without `geolocation`, the provider's code throws inside the promise's executor. That turns
  // into a rejection, so callers need to handle only one kind of failure.
  vi.stubGlobal('navigator', {})
  await expect(provider.getLocation()).rejects.toThrow()
})

import { succeeded } from '../client/api-result'
import type { NetworkLocation } from '../client/operations/general'
import { basicSettings } from '../tools/basic-settings'
import { log } from './page/log'
import { getQueryString } from './page/page-address'
import { pellmoraWidget } from './pellmora-widget'
import { call, register } from './remote-function'
import type { LatLng } from './remote-functions'

type MaybePromise<T> = T | Promise<T>

/** Finds the shopper's location. */
export interface LocationProvider {
  /** The location from `getFakeLocation` in a test, and otherwise from `getGeoLocation`. */
  getLocation(): Promise<LatLng>
  /** For tests: the location in the page's URL, like `?pellmora-latlng=40.7,-74.0`. */
  getFakeLocation(): MaybePromise<LatLng | undefined>
  /** For tests: a fixed place from our settings. */
  getOfficeLocation(): MaybePromise<LatLng>
  /** The location from the browser, which asks the shopper for permission. */
  getGeoLocation(): Promise<LatLng>
  /** The backend's rough guess from the shopper's network address. */
  getIpLocation(): Promise<NetworkLocation | undefined>
}

declare module './pellmora-widget' {
  interface SdkGlobal {
    location?: LocationProvider
    /** Whether `registerLocationCalls` has already run on this page. */
    __loadOuterLocationInitialized?: boolean
  }
}

const LOCATION_CALLS = [
  'getLocation',
  'getFakeLocation',
  'getOfficeLocation',
  'getGeoLocation',
  'getIpLocation',
] as const

/**
 * Makes the merchant's page find the shopper's location for all of its frames. So the browser asks the
 * shopper for permission only once.
 */
export function registerLocationCalls() {
  if (pellmoraWidget.__loadOuterLocationInitialized) return
  pellmoraWidget.__loadOuterLocationInitialized = true
  pellmoraWidget.location = locationProvider
  for (const name of LOCATION_CALLS) register(name, async () => locationProvider[name]())
}

const locationProvider = {
  async getLocation() {
    return this.getFakeLocation() ?? this.getGeoLocation()
  },

  getFakeLocation(): LatLng | undefined {
    const address = getQueryString()
    if (address.includes('pellmora-office')) {
      log('Using the office location')
      return this.getOfficeLocation()
    }
    if (!address.includes('pellmora-latlng')) return undefined
    log('Using the latlng location')
    const pairs = [...address.matchAll(/pellmora-latlng=(-?\d+\.\d+),(-?\d+\.\d+)/gi)]
    const [, lat, lng] = pairs.at(-1) ?? []
    return lat && lng ? { lat: Number(lat), lng: Number(lng) } : undefined
  },

  getOfficeLocation: () => basicSettings.defaultLocation,

  getGeoLocation(): Promise<LatLng> {
    return new Promise<LatLng>((resolve, reject) => {
      navigator.geolocation.getCurrentPosition(
        ({ coords }) => {
          log('Got the user location:')
          resolve({ lat: coords.latitude, lng: coords.longitude })
        },
        error => {
          log('Failed getting the user location: ', error)
          reject(error)
        },
        { enableHighAccuracy: true, timeout: 10_000 },
      )
    })
  },

  async getIpLocation() {
    const answer = await call('SDK_locationData')
    if (succeeded(answer)) {
      log('Got the user location:')
      return answer?.data
    }
    log('Failed getting the user location: ', answer?.description)
    throw answer?.description
  },
}

import type {} from './location-provider'
import { pellmoraWidget } from './pellmora-widget'
import { call } from './remote-function'

/**
 * Makes a frame ask the merchant's page for the shopper's location. So the browser asks the shopper for
 * permission only once, and not for each frame.
 */
export function forwardLocationCalls() {
  pellmoraWidget.location ??= {
    getLocation: () => call('getLocation'),
    getFakeLocation: () => call('getFakeLocation'),
    getOfficeLocation: () => call('getOfficeLocation'),
    getGeoLocation: () => call('getGeoLocation'),
    getIpLocation: () => call('getIpLocation'),
  }
}

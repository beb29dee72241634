import type {} from './location-provider'
import { pellmoraWidget } from './pellmora-widget'
import { call } from './remote-function'

/**
 * For a frame: passes all questions about the shopper's location on to the merchant's page. There the browser
 * asks the shopper for consent, once for all frames.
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

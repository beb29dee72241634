import type {} from './location-provider'
import { pellmoraWidget } from './pellmora-widget'
import { call } from './remote-function'

/** For frames: they ask the window that owns the page where the shopper is. */
export function forwardLocation() {
  pellmoraWidget.location ??= {
    getLocation: () => call('getLocation'),
    getFakeLocation: () => call('getFakeLocation'),
    getOfficeLocation: () => call('getOfficeLocation'),
    getGeoLocation: () => call('getGeoLocation'),
    getIpLocation: () => call('getIpLocation'),
  }
}

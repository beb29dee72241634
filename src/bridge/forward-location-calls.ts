import type {} from './location-provider'
import { pellmoraWidget } from './pellmora-widget'
import { call } from './remote-function'

/** Lets a frame get the shopper's location from the page around it, where the browser asks for consent. */
export function forwardLocationCalls() {
  pellmoraWidget.location ??= {
    getLocation: () => call('getLocation'),
    getFakeLocation: () => call('getFakeLocation'),
    getOfficeLocation: () => call('getOfficeLocation'),
    getGeoLocation: () => call('getGeoLocation'),
    getIpLocation: () => call('getIpLocation'),
  }
}

import type { MerchantRecord } from '../client/records/merchant'
import { storeIdOf } from '../models/store-ids'
import { filterQuery } from './store-pages'
import { storeWidget } from './store-widget'

/** What a list of events is narrowed down to. */
export interface EventFilterParams {
  event_state?: string
  event_search?: string
}

/** What follows the store in the route of an event. */
export function eventRoute(eventId: string, findsStore?: boolean) {
  return `/event/${encodeURIComponent(eventId)}${findsStore ? '?find_store=true' : ''}`
}

/** A store's events, with the tickets for them. */
export class EventsWidget extends storeWidget('Events') {
  /** Whether tickets are bought on the merchant's own checkout page, to which `goToCheckout` leads. */
  readonly canUseExternalCheckout = this.keepAsking('canUseExternalCheckout')

  readonly turnedTo = this.askingOnceStarted('turnedTo')

  buildUrlHash(merchantId: string, filter?: EventFilterParams) {
    return `#/widget/${merchantId}/events${filterQuery(filter)}`
  }

  /** With `findsStore` it may be another one's of the site's stores. */
  showEvent(merchant: MerchantRecord | string, eventId: string, findsStore?: boolean) {
    this.updateLocationHash(`#/widget/${storeIdOf(merchant)}${eventRoute(eventId, findsStore)}`)
  }

  resumeFromState(merchant: MerchantRecord | string, filter?: EventFilterParams) {
    this.updateLocationHash(this.buildUrlHash(storeIdOf(merchant), filter))
  }
}

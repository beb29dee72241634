import type { MerchantRecord } from '../client/records/merchant'
import { filterQuery } from './store-pages'
import { idOf, storeWidget } from './store-widget'

/** What a list of events is narrowed down to. */
export interface EventFilter {
  event_state?: string
  event_search?: string
}

/** A store's events, with the tickets for them. */
export class EventsWidget extends storeWidget('Events') {
  /** Whether tickets are bought on the merchant's own checkout page, to which `goToCheckout` leads. */
  readonly canUseExternalCheckout = this.keepAsking('canUseExternalCheckout')

  buildUrlHash(merchantId: string, filter?: EventFilter) {
    return `#/widget/${merchantId}/events${filterQuery(filter)}`
  }

  showEvent(merchant: MerchantRecord | string, eventId: string) {
    this.updateLocationHash(`#/widget/${idOf(merchant)}/event/${encodeURIComponent(eventId)}`)
  }

  resumeFromState(merchant: MerchantRecord | string, filter?: EventFilter) {
    this.updateLocationHash(this.buildUrlHash(idOf(merchant), filter))
  }
}

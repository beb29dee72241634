import type { MerchantRecord } from '../client/records/merchant'
import { storeIdOf } from '../models/store-ids'
import { toFilterQuery } from './store-pages'
import { storeWidgetClass } from './store-widget'

/** Which events a list shows. */
export interface EventFilterParams {
  /** When the events take place: "this_week", "past". */
  event_state?: string
  event_search?: string
}

/** The end of an event's route, after the store's id: "/event/12". */
export function eventRouteEnd(eventId: string, isStoreGuessed?: boolean) {
  return `/event/${encodeURIComponent(eventId)}${isStoreGuessed ? '?find_store=true' : ''}`
}

/** A store's events, and the sale of their tickets. */
export class EventsWidget extends storeWidgetClass('Events') {
  /** With `true`, the merchant's page sells tickets itself: its callback `onGoToCheckout` gets the event. */
  readonly canUseExternalCheckout = this.reloadSafeMethod('canUseExternalCheckout')

  /** `await events.whenShown(eventId)` waits until the widget shows this event. */
  readonly whenShown = this.methodWhenReady('turnedTo')

  buildUrlHash(merchantId: string, filter?: EventFilterParams) {
    return `#/widget/${merchantId}/events${toFilterQuery(filter)}`
  }

  /** With `isStoreGuessed`, the widget's page finds out which of the site's stores sells the tickets. */
  showEvent(merchant: MerchantRecord | string, eventId: string, isStoreGuessed?: boolean) {
    this.updateLocationHash(
      `#/widget/${storeIdOf(merchant)}${eventRouteEnd(eventId, isStoreGuessed)}`,
    )
  }

  /** Shows the list of events instead of a single event. */
  resumeFromState(merchant: MerchantRecord | string, filter?: EventFilterParams) {
    this.updateLocationHash(this.buildUrlHash(storeIdOf(merchant), filter))
  }
}

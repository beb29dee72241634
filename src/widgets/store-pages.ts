import { getCurrentURL, getQueryStringParam } from '../bridge/page/page-address'
import type { WidgetName } from '../bridge/widget-calls'
import type { Operation } from '../bridge/widget-endpoint'

/** A page about one store, like its events or its chat, in a frame of the merchant's page. */
export interface StorePage<Name extends WidgetName> {
  /** The page's path on the widget host, the server of our frames' pages. */
  pagePath: string
  /** The frame's id, if it isn't `pellmora-…-iframe` with the page's path. */
  frameId?: string
  /** The part of the first screen's route that follows the store's id: "/events". */
  screenPath?: string
  /** Creates the query of the first screen's route from the URL of the merchant's page. */
  readScreenQuery?(): string
  /** Whether the page's route stays out of the URL of the merchant's page. */
  hidesRoute?: boolean
  /** The messages for which merchants' code can set a callback: `widget.onCloseUs = …` for `closeUs`. */
  callbacks: readonly Operation<Name>[]
}

/**
 * The pages of a store, by widget. `storeWidgetClass('Events')` creates a widget's class from the row `Events`.
 */
export const STORE_PAGES = {
  Events: {
    pagePath: 'events',
    screenPath: '/events',
    readScreenQuery: readEventFilterQuery,
    callbacks: ['goToCheckout', 'openProduct', 'innerHeightChanged', 'closeUs'],
  },
  GiftCards: {
    pagePath: 'gift_cards',
    callbacks: ['goToCheckout', 'innerHeightChanged', 'openUs', 'closeUs'],
  },
  Chat: {
    pagePath: 'chat',
    screenPath: '/conversation',
    callbacks: ['closeUs', 'goToLogin', 'conversationChange'],
  },
  Notifications: {
    pagePath: 'notifications',
    frameId: 'pellmora-notification-iframe',
    screenPath: '/notifications',
    hidesRoute: true,
    callbacks: ['closeUs', 'innerHeightChanged'],
  },
  OrderHistory: {
    pagePath: 'order_history',
    callbacks: ['goToLogin', 'openViews', 'innerHeightChanged', 'openProduct', 'openUs', 'closeUs'],
  },
  StoreInfo: {
    pagePath: 'store_info',
    callbacks: ['mapClicked', 'phoneClicked', 'emailClicked', 'innerHeightChanged'],
  },
} as const satisfies { [Name in WidgetName]?: StorePage<Name> }

/**
 * Reads from the URL of the merchant's page which events to list when the widget starts. The values from the
 * URL stay encoded, because the list of events decodes them.
 */
function readEventFilterQuery() {
  const readParam = (name: string) => getQueryStringParam(name, getCurrentURL())
  const filter = { event_state: readParam('event-state'), event_search: readParam('event-search') }
  return Object.values(filter).some(Boolean) ? toFilterQuery(filter) : ''
}

/** Turns a filter for the list of events into the query of the list's route. */
export function toFilterQuery(filter?: object): string {
  return filter ? `?filter_params=${encodeURIComponent(JSON.stringify(filter))}` : ''
}

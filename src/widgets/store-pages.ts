import { getCurrentURL, getQueryStringParam } from '../bridge/page/page-address'
import type { WidgetName } from '../bridge/widget-calls'
import type { Operation } from '../bridge/widget-end'

/** A page that shows something of one store, in a frame of the merchant's page. */
export interface StorePage<Name extends WidgetName> {
  /** Its address on the widget host. */
  page: string
  /** The frame's id, where that is not named after the page. */
  frameId?: string
  /** What follows the store in the route of its first screen. */
  screen?: string
  /** What else the address of the merchant's page asks of that screen, as a query. */
  asked?(): string
  /** Its place never stands in the address of the merchant's page. */
  isUnaddressed?: boolean
  /** What the merchant's page may answer: `closeUs` with `onCloseUs`. */
  messages: readonly Operation<Name>[]
}

/** `storeWidget('Events')` makes a widget of a row. */
export const STORE_PAGES = {
  Events: {
    page: 'events',
    screen: '/events',
    asked: eventFilter,
    messages: ['goToCheckout', 'openProduct', 'innerHeightChanged', 'closeUs'],
  },
  GiftCards: {
    page: 'gift_cards',
    messages: ['goToCheckout', 'innerHeightChanged', 'openUs', 'closeUs'],
  },
  Chat: {
    page: 'chat',
    screen: '/conversation',
    messages: ['closeUs', 'goToLogin', 'conversationChange'],
  },
  Notifications: {
    page: 'notifications',
    frameId: 'pellmora-notification-iframe',
    screen: '/notifications',
    isUnaddressed: true,
    messages: ['closeUs', 'innerHeightChanged'],
  },
  OrderHistory: {
    page: 'order_history',
    messages: ['goToLogin', 'openViews', 'innerHeightChanged', 'openProduct', 'openUs', 'closeUs'],
  },
  StoreInfo: {
    page: 'store_info',
    messages: ['mapClicked', 'phoneClicked', 'emailClicked', 'innerHeightChanged'],
  },
} as const satisfies { [Name in WidgetName]?: StorePage<Name> }

function eventFilter() {
  const asked = (name: string) => getQueryStringParam(name, getCurrentURL())
  const filter = { event_state: asked('event-state'), event_search: asked('event-search') }
  return Object.values(filter).some(Boolean) ? filterQuery(filter) : ''
}

/** The list of events reads it, and decodes the texts in it once more. */
export function filterQuery(filter?: object): string {
  return filter ? `?filter_params=${encodeURIComponent(JSON.stringify(filter))}` : ''
}

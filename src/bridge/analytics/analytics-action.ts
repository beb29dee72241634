import type { PublicText, ReportedValue } from '../../tools/public-text'
import { isOurOutermostWindow } from '../page/main-window'
import { callOneWay } from '../remote-function'

type Id = string | number

/** A product, ticket or other thing that a shopper views, buys or removes from the cart. */
export interface AnalyticsItem {
  id: Id
  name: string
  /** Google's reports expect these five fields, for which we have no values. */
  list_name: ''
  brand: ''
  category: ''
  variant: ''
  list_position: 1
  quantity: number
  /** A product's price is a text. The price of a ticket or a gift card is as the backend has sent it. */
  price?: string | number
}

export interface AnalyticsPurchase {
  order_id: Id
  /** The seller, in Google's words. We send the store's id, or the kind of sale: "GiftCard". */
  affiliation: Id
  total_amount?: string | number
  tax?: string | number
  items: AnalyticsItem[]
}

/** The data of each event that windows report to analytics, by the event's name. */
export interface AnalyticsParams {
  /** Pixel ids: `widgetAnalytics` sends them in a record, and `tracker()` as a plain list. */
  initFacebook: string[] | { ids: string[] }
  setUserId: { id: Id }
  trackView: { title: PublicText; path: PublicText; host?: string }
  /** A shopper views a product's page. */
  productPage: { content_ids: [Id]; content_name: string; content_type: 'product' }
  trackEvent: { action: string; category?: string; label?: ReportedValue }
  trackTiming: { name: string; value: number; category?: string; label?: ReportedValue }
  trackException: { description: PublicText; fatal?: boolean }
  addToCart: AnalyticsItem
  removeFromCart: AnalyticsItem
  beginCheckout: AnalyticsItem[]
  purchase: AnalyticsPurchase
}

export type AnalyticsActionName = keyof AnalyticsParams

/** An event as one window sends it to another: its name and its data. */
export type AnalyticsAction = {
  [Name in AnalyticsActionName]: { action_name: Name; action_params: AnalyticsParams[Name] }
}[AnalyticsActionName]

/** Reports an event to the merchant's page or the phone app, which sends it on to Google and Facebook. */
export function sendAnalytics<Name extends AnalyticsActionName>(
  action_name: Name,
  action_params: AnalyticsParams[Name],
) {
  callOneWay(...analyticsCallArguments(action_name, action_params))
}

/** What to pass to `callOneWay` or `call`, to report an event to another window. */
export function analyticsCallArguments<Name extends AnalyticsActionName>(
  action_name: Name,
  action_params: AnalyticsParams[Name],
) {
  // Merchants' own code may leave out `action_params`.
  const action = { action_name, action_params: action_params ?? {} } as AnalyticsAction
  return ['Analytics_dispatchAction', action, isOurOutermostWindow()] as const
}

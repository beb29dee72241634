import type { Handlers } from '../call'

/** Accepts an event without storing it. Tests find it in the backend's `requests`. */
const accept = () => null

export const statisticsHandlers: Handlers['widgetStat'] = {
  ping: accept,
  appPing: accept,
  appError: accept,
  error: accept,
  buy: accept,
  // Where the shopper is.
  location: accept,
  event: accept,
}

import type { Handlers } from '../call'

/** Ignores a reported event. Tests find all reports in the backend's `requests`. */
const accept = () => null

export const statisticsHandlers: Handlers['widgetStat'] = {
  ping: accept,
  appPing: accept,
  appError: accept,
  error: accept,
  buy: accept,
  // The shopper's position.
  location: accept,
  event: accept,
}
